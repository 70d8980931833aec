/*
 * Names classes of the bottom bar for headers that don't need their definitions.
 */
#pragma once

namespace game
{

class ClickDamageSkinItem;
class FormationPreview;
class HeroBoxEffects;
class HeroBoxUpgradeButton;
class HeroDialogSwapSeatPanel2;
class MagnificationBanner;
class NewUpgradeNotification;
class SwapClickDamageSkinPanel;
class SwapHeroIcon;

}
