/*
 * Names the HUD's classes, structs and enums without defining them, so that a header can hold
 * pointers and references to them without including theirs. Code that creates one, derives from it
 * or uses its members needs the full definition.
 */
#pragma once

namespace game
{

class ActiveBuffBox;
class ActiveBuffsBar2;
class ActiveHeroUIOverlay;
class AreaLevelBar;
class BottomBar;
class BottomBarPanel;
class BottomBarTopPiece;
class BottomRightMenuBox;
class ChatAvoidRegion;
class ChatBox;
class CinematicPopup;
class ClickDamageBox;
class ConsoleCampaignProgressBox;
class DPSBoxMenu;
class DPSMenuBox;
class DebugDPSDisplay;
class DisplayHeroBox;
class DpsDisplay;
class DraggableUIBox;
class DraggableUIBoxContent;
class FormationSaveMenu;
class HeroBox;
class HeroBoxLevelUpButton;
class HeroControlsPanel;
class HeroEquipmentCompactDisplay;
class HeroEquipmentCompactDisplayItem;
class HeroPanel;
class HotKeyInfoDisplay;
class InventoryButton;
class JukeBox;
class KeyboardShortcutTooltip;
class LevelUpAmountButton;
class MonsterHealthBar;
class MultiPartyBanner;
class NotificationManager;
class NotificationStackDisplay;
class ObjectiveProgressBox;
class QuestLog;
class QuestObjectiveDisplay;
class SeasonBuffItem;
class SeasonBuffTooltip;
class TikkorAutomationStatusTooltip;
class TopBar;
class TopNotificationBase;
class TopNotificationStackDisplay;
class TrackChallengeToggle;
class UIController;
class UISettings;
class UltimatesBar;
class UltimatesBarItem;
class UpgradeNotification;
class UpgradeTip;
class WelcomeBackNotification;
struct ActiveBuffBoxInfo;
struct BuffBoxKey;
struct ChunkInfo;
struct ChunkSeparator;
struct InnerBarGraphics;
/* A scoped enum without a stated base has int below it, so it is complete here and can be stored
   or passed by value. Its definition has to keep that base, or it won't compile beside this line. */
enum class ActionBarMode;
enum class BuffBoxType;
enum class ListSelection;
enum class MultiPartyBannerMode;

}
