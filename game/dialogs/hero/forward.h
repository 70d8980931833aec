/*
 * Declares the hero dialog's classes by name alone, which is enough for pointers and references to
 * them; code that creates one or calls its methods still has to include the full definition.
 */
#pragma once

namespace game
{

class FormationDescription;
class FormationDescriptionBox;
class HeroDialogSwapSeatItem2;
class HeroDialogSwapSeatPanel2;
class HeroFeatDisplayItem;
class HeroFeatsDisplay;
class HeroInfoBox;
class HeroInfoDamageBox;
class HeroInfoDamageBoxItem;
class HeroInfoDetailsDisplay;
class HeroInfoDialogPanel;
class HeroInfoEquipmentBox;
class HeroInfoEquipmentDisplay;
class HeroInfoHealthBox;
class HeroInfoLevelUpgradeItem;
class HeroInfoNameBox;
class HeroInfoNameTextGroup;
class HeroInfoStatsDisplay;
class HeroInfoTopSelectorBox;
class HeroInfoTopSelectorCharacterBox;
class HeroInfoUpgradeCombined;
class HeroInfoUpgradeList;
class HeroSheetDialog;
class ValdrunInfoGroupUpgrade;

}
