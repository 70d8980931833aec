/*
 * Declares classes of the campaign map by name alone, so that headers can hold pointers and
 * references to them without their definitions.
 */
#pragma once

namespace game
{

class AlternateMapDisplay;
class AlternateMapDisplayNotification;
class CampaignMapDisplay;
class CampaignMapRewardIndicator;
class CampaignSelector;
class CampaignSelectorItem;
class DivineCurrencyDisplay;
class LocationAdventureListItem;
class LocationIndicator;
class QuestLogDropDown;
class TrialsWaitingNotification;

}
