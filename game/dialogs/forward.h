/*
 * Declares dialog types by name, so that headers can mention them in pointers, references and
 * function signatures without including their definitions. Code that creates one, reads its
 * members or derives from it needs the real header.
 */
#pragma once

namespace game
{

class Arc;
class BorderFlair;
class BulletList;
class CampaignMapDialog;
class CardUpgradeDialog;
class ChestItemDetails;
class ConfirmPurchaseDialog;
class DPSDetailsPanel;
class DialogPanel;
class EventTimerDisplay;
class FancyIconDisplay;
class FlairContainer;
class FlashScreenToColor;
class GameDialogs;
class GenericCountdownTimer;
class GenericDialogBackground;
class HoverButton;
class LoadFormationRecallMessageBox;
class MessageDialog;
class MultiCardUpgradeDialog;
class OfflineProgressDialog;
class OpenChestDialog;
class PanelHolder;
class PatronDialogPanel;
class PatronLockedDisplay;
class PatronShopPanel;
class PatronSummaryPanel;
class PermissionsDialog;
class PlayHistoryPanel;
class PortraitHandler;
class PortraitWithText;
class PrettyMessageBox;
class ResponseButtonsHolder;
class ScrollingTextBox;
class SeasonsDialog;
class ShopCurrencySummaryDisplay;
class Slider;
class SoftResetWarningDialog;
class SpecializationDialog;
class SpecializationOption;
class StatPanel;
class StringsWithStatus;
class TikkorDialog;
class TitledCheckbox;
class TitledSlider;
/* The keyword should match the definition, as some compilers warn when struct and class are mixed. */
struct ChunkedSliderConfig;
struct ConfirmationOptions;
struct FormationSaveEditData;
struct InventoryItemData;
struct PrettyBoxOptions;
struct ScrollingParams;
struct StackedLoot;
struct SummaryBoxLook;
/* A scoped enum declared like this has int beneath it and can already be held by value, but its
   definition can't name another underlying type. */
enum class AllChestResultsCategory;
enum class ConsoleMenuMode;
enum class HeroSelectType;
enum class HeroSelectorDisplayType;
enum class InventoryItemType;
enum class PermissionsDialogResult;
enum class TikkorLayoutManagerMode;

}
