/*
 * Lets headers name these classes in pointers and references without their definitions.
 */
#pragma once

namespace game
{

class CurrencyBoxDisplay;
class ObjectiveRewardBox;
class ResetAdventureCompletePanel;
class ResetBackground;
class ResetStatsDisplay;
class SoftResetScreen;

}
