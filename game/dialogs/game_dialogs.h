/*
 * Gives the game one singleton through which dialogs are opened, so that a caller picks a function
 * and not a dialog class, a layer or a platform variant. Data goes in as definitions, handlers,
 * the controller and plain values; what the player answers comes back through the callbacks, since
 * the returned reference is to the dialog and not to its result. The option structs gather the
 * settings that would make a parameter list too long. Dialogs that are open are looked up in
 * engine::DialogManager; the fields of the class hold tooltips alone.
 */
#pragma once

#include "base/singleton.h"
#include "engine/ui/dialogs/use_layer.h"
#include "engine/ui/forward.h"
#include "game/app/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/console/forward.h"
#include "game/debug/forward.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/dialogs/dialog_types.h"
#include "game/dialogs/forward.h"
#include "game/names.h"
#include "game/server/forward.h"
#include "game/user/forward.h"
#include "game/widgets/forward.h"
#include "game/widgets/tool_tip_look.h"

namespace game
{

// These are declared and not included, because a reference or pointer in a signature needs no
// complete type. Whoever calls a member of a returned dialog, or passes it on as an
// engine::Dialog, has to include that dialog's own header. A new ShowX needs its class declared
// here or in one of the forward headers above.
class AccountTransferDialog;
class AchievementsDialog;
class AdventureDetailsDialog;
class AllChestResultsDialog;
class AutoCreditCouponDialog;
class AvailablePacksDialog;
class ChangelogDialog;
class ChatUserMessageDialog;
class ChestPackDialog;
class ConfirmPurchaseFamiliar;
class ConsoleFormationDialog;
class ConsoleJukeboxDialog;
class CreditsDialog;
class CustomMessageDialog;
class DebugReportDialog;
class DetailedItemPopup;
class DisclaimerDialog;
class DontShowAgainDialog;
class EmergenceDialog;
class EquipmentCollectionDialog;
class EventFAQDialog;
class FamiliarSkinSelectorDialog;
class FormationSaveChooseFeatDialog;
class FormationSaveDialog;
class FormationSaveEditDialog;
class GenericAwardPopup;
class GenericConfirmationDialog;
class GoldDoubledMessage;
class HeroFeatSlotSelectDialog;
class HeroFilterDialog;
class HeroSelectorDialog;
class HeroSkinDescriptionDialog;
class HeroSkinSelectorDialog;
class HeroSpotlightDialog;
class HotkeysDialog;
class IdlesAdBuffPrompt;
class InstancesPreviewDialog;
class InventoryItemSelectDialog;
class JournalDialog;
class KnownWaitMessageBox;
class LegendaryDialog;
class LegendaryReforgeDialog;
class LoadingExceptionDialog;
class LocalizationAlertDialog;
class LocationAdventuresDialog;
class MultiChestOpenDialog;
class NewAdventureNotification;
class NewsDialog;
class NewsletterDialog;
class PermissionsRisksDialog;
class PolicyDialog;
class PotionManagerDialog;
class PromoDialog;
class PurchaseMoreChestsDialog;
class RateUsDialog;
class RecallingValdrunsBox;
class RecruitAFriendDialog;
class RedistributeDialog;
class SelectLanguageDialog;
class SettingsDialog;
class ShopSpotlightDialog;
class SingleLineInputBox;
class StreamDialog;
class TermsOfServiceDialog;
class TikkorAutoConfigDialog;
class TikkorLayoutManagerDialog;
class TikkorResetWarningDialog;
class TikkorShopDialog;
class TikkorShopPreviewDialog;
class TikkorTrashDialog;
class TikkorUpgradeConfirmDialog;
class TikkorUpgradeTip;
class TimeGateDialog2;
class TrialsCampaignDialog;
class TrialsCompleteDialog;
class TrialsCostSelectDialog;
class TrialsCreateDialog;
class TrialsHeroSelectDialog;
class TrialsPickUsernameDialog;
class UnlockSeasonTierEarlyMessageBox;
class UserCollectionDialog;
class VideoPlayerDialog;
// A declaration is enough for ShowShopDialog, which takes the request by reference. The members
// follow below the class.
struct ShopRequest;

// Shared by ShowPermissionsDialog and ShowPermissionsRisksDialog, so one handler can serve both. A
// new value has to be considered wherever either callback is handled.
enum class PermissionsDialogResult { Allow, Close };

// Tells ShowConsoleModalMenuDialog which part of the menu to show. The menu is one dialog for all
// of these, so going from one to another is a change of mode and opens no second dialog.
// ShowBlessingsDialog, for example, comes here with Blessings on consoles.
enum class ConsoleMenuMode {
    Adventure,
    Blessings,
    Buffs,
    Valdruns,
    Milestones,
    Inventory,
    Shop,
    Familiars,
    Patrons,
    Journal,
    Event,
    Collection
};

// Extras for the message boxes, all of them off or empty by default, so a caller sets just what
// differs. It has to be defined before GameDialogs: the functions there use {} as its default
// argument, and that needs the complete type by the end of the class. ConfirmationOptions and
// ShopRequest have no such default and can stand below.
struct PrettyBoxOptions {
    bool overLayer = false;
    bool consoleLongPress = false;
    // Unset means that no scrolling parameters were given, which is different from parameters that
    // hold their default values.
    std::optional<ScrollingParams> scroll;
    std::string checkboxText;
    // Receives a bool of its own, apart from the answer that the box gives through its main
    // callback.
    Callback<void(bool)> checkboxCallback;
    bool checkboxDefaultSelected = false;
};

// Opens the dialogs of the game. ShowX(…) finds or makes the dialog X, passes its arguments on to X's own Show, and
// returns it. Where the result is only an engine::Dialog, consoles show another dialog instead. The bodies stand in one
// source for each folder of dialogs, game_dialogs_shop.cpp and the like, and most are one line. A dialog that only one
// place opens needs none of this: see open_dialog.h.
class GameDialogs : public base::Object, public base::Singleton<GameDialogs>
{
public:
    // --- Message boxes

    // An empty text leaves its button out.
    engine::Dialog& ShowPrettyMessageBox(std::string_view message, std::string_view okText,
        std::string_view closeText = {}, Callback<void(bool ok)> = {}, const PrettyBoxOptions& = {});
    // The callback has no parameter and stands for "Yes" alone, so a caller who must also react to
    // "No" needs ShowPrettyMessageBox, whose callback gets a bool.
    engine::Dialog& Ask(std::string_view question, Callback<void()> yes); // with the buttons "Yes" and "No"
    // Button texts, place and both callbacks travel in the options. These have no default, so even
    // a plain confirmation passes a ConfirmationOptions.
    GenericConfirmationDialog& ShowGenericConfirmationDialog(std::string_view body, const ConfirmationOptions&);
    // The answer and the state of the checkbox arrive through two separate callbacks. Both take a
    // bool, so the compiler won't notice if they are swapped: the answer comes first. The two
    // functions below fix the button texts and keep this order.
    DontShowAgainDialog& ShowMessageBoxWithDontShowAgain(std::string_view body, Callback<void(bool yes)>,
        Callback<void(bool checked)>, std::string_view okText, std::string_view cancelText);
    // With the buttons "Ok" and "Cancel".
    DontShowAgainDialog& ShowShopSoftPurchaseWarningDialog(std::string_view body, std::optional<std::int32_t> x,
        std::optional<std::int32_t> y, Callback<void(bool yes)>, Callback<void(bool checked)>);
    // With the buttons "Yep" and "Nope".
    DontShowAgainDialog& ShowResetUpgradeWarningMessage(
        std::string_view body, Callback<void(bool yes)>, Callback<void(bool checked)>);
    // The callback carries no answer, as there is one button text and nothing to choose between.
    GenericAwardPopup& ShowGenericRewardPopup(std::string_view message, std::string_view okText, std::int32_t iconID,
        std::string_view reward, std::string_view subDescription, Callback<void()> = {}, const PrettyBoxOptions& = {});
    // The time is a float in seconds, so fractions can be given.
    KnownWaitMessageBox& ShowKnownWaitMessage(
        std::string_view message, float seconds, Callback<void()>, std::optional<ScrollingParams> = {});
    // The callback reports a cancel and nothing else. Code that ends the wait itself has to work
    // with the returned box.
    RecallingValdrunsBox& ShowRecallingValdrunsBox(
        std::string_view message, std::string_view cancelText, Callback<void()> onCancel, const PrettyBoxOptions& = {});
    // The entered text comes as a view, which owns no characters. Copy it into a std::string if it
    // is needed after the callback has returned.
    SingleLineInputBox& ShowSingleLineInputBox(std::string_view title, Callback<void(std::string_view entered)>);
    // One text as a whole; the overload below takes a list of strings instead. Both let the caller
    // choose the layer, which is Dialogs if left out.
    EventFAQDialog& ShowFAQDialog(std::string_view title, std::string_view, Callback<void()> onHide = {},
        engine::UseLayer = engine::UseLayer::Dialogs);
    // The span only refers to the caller's strings, so they have to live at least until this call
    // returns.
    EventFAQDialog& ShowFAQDialog(std::string_view title, std::span<const std::string>, Callback<void()> onHide = {},
        engine::UseLayer = engine::UseLayer::Dialogs);
    engine::Dialog& ShowSpecialEventFAQDialog(SpecialEventHandler&);
    LoadingExceptionDialog& ShowLoadingError(std::string_view);
    GoldDoubledMessage& ShowGoldDoubledMessage(double gold);
    RateUsDialog& ShowRateUsDialog();
    CustomMessageDialog& ShowCustomMessageDialog(
        OstvarsGameController* controller, LayoutDef&, Callback<void()> onClose = {});
    // Recall and skip have a callback each in place of one with a bool, so both outcomes are spelt
    // out at the call.
    engine::Dialog& ShowLoadFormationRecallMessageBox(std::string_view, Callback<void()> recall, Callback<void()> skip);
    NewAdventureNotification& ShowNewAdventureNotification(AdventureDef&, Callback<void()>);
    // Both amounts are of type Quad and thus easy to swap: idols comes first, adIdols second.
    IdlesAdBuffPrompt& ShowIdlesAdBuffPrompt(Quad idols, Quad adIdols, Callback<void(bool)>);
    AutoCreditCouponDialog& ShowAutoCreditCoupon(OstvarsGameController* controller, std::int32_t count);
    PermissionsDialog& ShowPermissionsDialog(
        OstvarsGameController* controller, std::string_view key, Callback<void(PermissionsDialogResult)>);
    // Takes the same arguments as ShowPermissionsDialog and answers with the same enum, so a
    // caller can hand its parameters from one to the other.
    PermissionsRisksDialog& ShowPermissionsRisksDialog(
        OstvarsGameController* controller, std::string_view key, Callback<void(PermissionsDialogResult)>);
    OfflineProgressDialog& ShowOfflineProgressDialog(OfflineProgressHandlerV2&); // above all other dialogs
    RedistributeDialog& ShowRedistributeDialog(RedistributeDef&);

    // --- Heroes, formations, inventory

    engine::Dialog& ShowHeroInfoPanelDialog(Hero*, OstvarsGameController* controller, float x, float y);
    HeroSkinSelectorDialog& ShowHeroSkinSelectorDialog(Hero&);
    HeroSkinDescriptionDialog& ShowHeroSkinDescriptionDialog(
        HeroSkinDef&, const Json& adventure, std::int32_t gemCost, PatronDef*, bool inFlashSales, FlashSale*);
    FamiliarSkinSelectorDialog& ShowFamiliarSkinSelectorDialog(
        UserFamiliarHandler&, FamiliarDef&, OstvarsGameController* controller, Callback<void()> changed);
    // The slot is −1 when the dialog was closed.
    HeroFeatSlotSelectDialog& ShowHeroFeatSlotSelect(OstvarsGameController* controller, std::vector<HeroFeatDef*>,
        Callback<void(std::int32_t slot)>, std::int32_t itemWidth, std::int32_t itemHeight, float itemScale);
    ConsoleSwapHeroDialog& ShowConsoleSwapHeroDialog(QuellaneGameInstance&, std::int32_t seatID, Callback<void(Hero*)>);
    // None while the party is offline.
    engine::Dialog* ShowSpecializationDialog(OstvarsGameController* controller, std::span<UpgradeDef* const> choices,
        UpgradeDef* previous, Callback<void(UpgradeDef*)>);
    // The heroes come by value, so the caller's list stays its own and may change while the dialog
    // is open. The overload below needs a BuffDef and nothing else, not even a callback.
    HeroSelectorDialog& ShowHeroSelectorDialog(HeroSelectType, std::string_view description, std::vector<Hero*>,
        Callback<void(Hero*)>, HeroSelectorDisplayType, bool showLoot, bool showSpecializations,
        std::uint32_t pigmentBits);
    HeroSelectorDialog& ShowHeroSelectorDialog(BuffDef&);
    ConsoleFormationDialog& ShowConsoleFormationDialog(OstvarsGameController* controller);
    // A call with two arguments picks this overload even if the second is an integer, which then
    // turns into saveMode: 5 would mean true. The overload for a campaign needs its callback as
    // the third argument.
    FormationSaveDialog& ShowFormationSaveDialog(
        OstvarsGameController* controller, bool saveMode, std::int32_t defaultStar = -1);
    // The second argument is a campaign here and not a mode. The chosen formation is handed to the
    // callback by reference, so what the callback changes is changed in that very object.
    FormationSaveDialog& ShowFormationSaveDialog(
        OstvarsGameController* controller, std::int32_t campaignID, Callback<void(FormationSaveV2Def&)>);
    // The callback gets the edited data as const along with a flag, so the caller can leave out
    // saving when nothing was changed.
    FormationSaveEditDialog& ShowFormationSaveEditDialog(OstvarsGameController* controller, FormationSaveV2Def&,
        Callback<void(const FormationSaveEditData&, bool changed)>);
    // hiddenFeats is a view of the caller's array, and current is a pointer because there may be
    // no feat chosen yet.
    FormationSaveChooseFeatDialog& ShowFormationSaveChooseFeatDialog(std::int32_t heroID,
        std::span<std::int32_t const> hiddenFeats, Callback<void(HeroFeatDef*)>, HeroFeatDef* current);
    CardUpgradeDialog& ShowCardUpgradeDialog(OstvarsGameController* controller, std::string_view title,
        std::string_view description, std::string_view confirmText, std::string_view doAgainText);
    // Of the three callbacks, filter alone returns something: it is asked about one LootDef and
    // answers with a bool. The other two report the slot and the closing.
    MultiCardUpgradeDialog& ShowMultiCardUpgradeDialog(OstvarsGameController* controller, std::string_view title,
        std::string_view description, std::string_view confirmText, std::string_view doAgainText, BuffDef&, Hero&,
        Callback<void(std::int32_t slotID)>, Callback<bool(LootDef&)> filter, Callback<void()> onClose);
    engine::Dialog& ShowInventoryDialog(OstvarsGameController* controller);
    // The start position is optional, so 0 remains a usable coordinate and "no position" is a
    // state of its own. Confirming hands over a count, cancelling has a callback without
    // arguments.
    InventoryItemSelectDialog& ShowInventoryItemSelectDialog(OstvarsGameController* controller, InventoryItemData,
        std::optional<std::int32_t> startX, std::optional<std::int32_t> startY,
        Callback<void(std::int32_t count)> confirm, Callback<void()> cancel, std::int32_t sliderMaxForBuffs,
        std::int32_t sliderInitial);
    engine::Dialog& ShowPatronDialog(OstvarsGameController* controller);
    // Returns nothing, so a caller can't reach the dialog through this call.
    void ShowPatronShopItem(OstvarsGameController* controller, PatronShopItemDef& item);

    // --- Adventures

    CampaignMapDialog& ShowCampaignMapDialog(OstvarsGameController* controller, UserInstanceObjectiveHandler*,
        Callback<void()> onClose = {}, bool allowClose = true, bool showTimeGate = false);
    // Hides whatever campaign maps are active and does nothing if there are none.
    // ShowCampaignMapDialog calls it first, so there is no need to do so before opening the map.
    void HideCampaignMap();
    // On consoles a ConsoleLocationAdventuresDialog.
    LocationAdventuresDialog& ShowLocationAdventuresDialog(
        QuellaneGameInstance&, LocationDef*, std::vector<AdventureDef*>, bool showScroll);
    AdventureDetailsDialog& ShowAdventureDetailsDialog(OstvarsGameController* controller);
    AchievementsDialog& ShowAchievementsDialog(OstvarsGameController* controller, Callback<void()> onClose = {});
    engine::Dialog& ShowSoftResetReminderDialog(
        OstvarsGameController* controller, AdventureDef&, Callback<void()> confirm);
    engine::Dialog& ShowSoftResetWarningBox(
        OstvarsGameController* controller, ResetInfo&, Callback<void(bool)>, bool forceComplete);
    // Takes no argument, so code that didn't open the box can still close it without having kept
    // the reference.
    void HideSoftResetWarningBox();
    TimeGateDialog2& ShowTimeGateDialog(UserData&, OstvarsGameController* controller);
    // On consoles forceConvert has an effect only together with a currency; without one, the menu
    // just opens. Elsewhere both values go to the store as they are.
    engine::Dialog& ShowBlessingsDialog(
        OstvarsGameController* controller, bool forceConvert = false, ResetCurrencyDef* = nullptr);
    // Above all other dialogs. On consoles a ConsoleMainMenuDialog.
    engine::Dialog& ShowMainMenuDialog(OstvarsGameController* controller);
    JournalDialog& ShowJournalDialog(OstvarsGameController* controller);

    // --- Shop and chests

    engine::Dialog& ShowShopDialog(std::string_view source, OstvarsGameController* controller, const ShopRequest&);
    // Like the three functions below it, this takes definitions or nothing at all where
    // ShowShopDialog wants keys in a ShopRequest.
    engine::Dialog& ShowChestInShopDialog(std::string_view source, OstvarsGameController* controller, ChestTypeDef*);
    engine::Dialog& ShowPackInShopDialog(
        std::string_view source, OstvarsGameController* controller, PremiumItemDef*, Callback<void()> purchased = {});
    // Takes several packs, and has no purchased callback, unlike the one for a single pack. The
    // span is a view of the caller's array.
    engine::Dialog& ShowPacksInShopDialog(
        std::string_view source, OstvarsGameController* controller, std::span<PremiumItemDef* const>);
    engine::Dialog& ShowCurrentFlashSaleInShopDialog(
        std::string_view source, OstvarsGameController* controller, Callback<void()> purchased = {});
    // Both optional arguments may be left out, which means an empty loot list and no chest. An
    // open dialog is reused and takes loot and chest together; a new one gets either the chest or
    // the loot, and the chest goes first. The default {} by value is why this header includes
    // chest_loot_list.h.
    OpenChestDialog& ShowOpenChestDialog(
        OstvarsGameController* controller, ChestLootList = {}, const ChestItemDetails* = nullptr);
    // The callback gets the decision and the number of chests in one call; look at open before
    // using amount.
    ChestPackDialog& ShowChestPackDialog(
        OstvarsGameController* controller, const ChestPack&, Callback<void(bool open, std::int32_t amount)>);
    // The loot comes sorted by category, with the total beside it. closed and reopen are separate,
    // and reopen brings a number with it.
    AllChestResultsDialog& ShowAllChestResultDialog(OstvarsGameController* controller, ChestTypeDef&, bool isPack,
        Dictionary<AllChestResultsCategory, StackedLoot>, std::int32_t totalLoots, Callback<void()> closed,
        Callback<void(std::int32_t)> reopen, std::int32_t chestCount);
    MultiChestOpenDialog& ShowMultiChestOpenDialog(
        OstvarsGameController* controller, ChestTypeDef&, std::int32_t amount, ChestLootList, Callback<void()>);
    PurchaseMoreChestsDialog& ShowPurchaseMoreChestsDialog(ChestTypeDef&);
    engine::Dialog& ShowCodeRedemptionLockbox(OstvarsGameController* controller, OpenChestDialog*);
    AvailablePacksDialog& ShowAvailablePacksDialog(std::span<std::int32_t const> packIDs, Callback<void(std::int32_t)>);
    HeroFilterDialog& ShowHeroFilterDialog(std::span<std::int32_t const> heroIDs, Callback<void(std::int32_t)>);
    ShopSpotlightDialog& ShowShopSpotlightDialog(OstvarsGameController* controller, const Json&);
    // Both counts are 1 by default, so a purchase of a single item needs neither. The count in the
    // callback comes after the bool and matters only if that is true.
    ConfirmPurchaseDialog& ShowConfirmPurchaseDialog(std::int32_t iconID, std::string_view name, Cost*,
        Callback<void(bool, std::int32_t count)>, std::int32_t amount = 1, std::int32_t maxItems = 1);
    ConfirmPurchaseFamiliar& ShowConfirmPurchaseFamiliarDialog(
        FamiliarDef&, std::optional<std::int32_t> startX, std::optional<std::int32_t> startY, Callback<void(bool)>);
    // To somebody who hasn't got it: for gems, or in its pack. From this place on the screen.
    void OfferFamiliar(FamiliarDef&, OstvarsGameController& controller, Vector2 from);
    // Takes a pointer where the reforge dialog below takes a reference, so a null compiles here
    // and not there.
    LegendaryDialog& ShowLegendaryDialog(LootDef*);
    LegendaryReforgeDialog& ShowLegendaryReforgeDialog(LootDef&);
    EquipmentCollectionDialog& ShowHeroEquipment(OstvarsGameController* controller);
    PromoDialog& ShowPromoDialog(SpecialEventHandler&);

    // --- Automation, parties, events, seasons, trials

    TikkorDialog& ShowTikkorDialog(OstvarsGameController* controller, std::int32_t coreID);
    TikkorAutoConfigDialog& ShowTikkorAutoDialog(OstvarsGameController* controller, std::int32_t coreID);
    TikkorShopDialog& ShowTikkorShopDialog(OstvarsGameController* controller);
    TikkorShopPreviewDialog& ShowTikkorShopPreviewDialog(OstvarsGameController* controller, TikkorCoreDef&);
    TikkorTrashDialog& ShowTikkorTrashDialog(TikkorPieceDef&, std::int32_t available, Callback<void(const Json&)>);
    TikkorResetWarningDialog& ShowTikkorResetWarningDialog(std::int32_t instanceID);
    // The present piece comes first and the upgraded one second. Both have the same type, so a
    // swap would compile; ShowTikkorUpgradeTip has the same order.
    TikkorUpgradeConfirmDialog& ShowTikkorUpgradeConfirmDialog(
        TikkorPieceDef&, TikkorPieceDef& upgraded, std::int32_t cost, Callback<void(bool)>);
    TikkorLayoutManagerDialog& ShowTikkorSaveLoadLayoutDialog(TikkorLayoutManagerMode, std::int32_t coreID);
    InstancesPreviewDialog& ShowInstancesPreviewDialog();
    engine::Dialog& ShowSpecialEventDialog(SpecialEventHandler&);
    EmergenceDialog& ShowEmergenceDialog(SpecialEventHandler&);
    HeroSpotlightDialog& ShowHeroSpotlightDialog(OstvarsGameController* controller, SpecialEventHandler&);
    UserCollectionDialog& ShowCollectionDialog(OstvarsGameController* controller, DataSummaryHandler* openTo = nullptr);
    // The type of the definition chooses the overload. All three open the same popup class, so the
    // returned reference doesn't tell which kind of item is shown.
    DetailedItemPopup& ShowDetailedItemPopup(HeroSkinDef&);
    DetailedItemPopup& ShowDetailedItemPopup(MonsterDef&);
    DetailedItemPopup& ShowDetailedItemPopup(FamiliarDef&);
    GuideQuestRewardDialog& ShowGuideQuestRewardDialog(ChestLootList);
    SeasonsDialog& ShowSeasonsDialog(bool isOpenOnCampaignMap);
    // Needs no reference to the dialog, as there is no argument to tell one from another.
    void HideSeasonsDialog();
    UnlockSeasonTierEarlyMessageBox& ShowUnlockSeasonTierEarlyMessageBox(std::int32_t seasonID);
    // The one for the present state: name picker, running campaign or lobby.
    engine::Dialog& ShowTrialsDialog();
    TrialsPickUsernameDialog& ShowTrialsPickUsernameDialog(UserTrialsHandler&);
    TrialsCreateDialog& ShowTrialsCreateDialog(UserTrialsHandler&);
    TrialsCampaignDialog& ShowTrialsCampaignDialog(UserTrialsHandler&);
    TrialsHeroSelectDialog& ShowTrialsHeroSelectDialog(std::vector<Hero*>);
    TrialsCompleteDialog& ShowTrialsCompleteDialog(TrialsCampaignDef&, bool force);
    // The callback hands over the chosen cost by reference. Copy it if it has to outlive the
    // object it refers to.
    TrialsCostSelectDialog& ShowTrialsCostSelectDialog(
        TrialsDifficultyDef&, std::string_view message, Callback<void(Cost&)>);

    // --- Account, settings, tools

    SettingsDialog& ShowSettingsDialog(OstvarsGameController* controller);
    AccountTransferDialog& ShowAccountTransferDialog();
    LocalizationAlertDialog& ShowLocalizationAlertDialog();
    CreditsDialog& ShowCreditsDialog();
    HotkeysDialog& ShowHotkeysDialog();
    NewsletterDialog& ShowNewsletterDialog();
    NewsDialog& ShowNewsDialog(UserData&);
    PolicyDialog& ShowPolicyDialog();
    ConsoleJukeboxDialog& ShowConsoleJukeboxDialog();
    RecruitAFriendDialog& ShowReferralsDialog(ReferralRewardDef&, MarketingPromotionDef*);
    SelectLanguageDialog& ShowSelectLanguageDialog();
    ChangelogDialog& ShowChangelogDialog(UserData&);
    DisclaimerDialog& ShowDisclaimerDialog();
    PotionManagerDialog& ShowPotionManagerDialog();
    StreamDialog& ShowStreamDialog();
    TermsOfServiceDialog& ShowTermsOfServiceDialog(Callback<void(bool)>);
    DebugReportDialog& ShowDebugReportDialog(Callback<void()>);
    VideoPlayerDialog& ShowVideoPlayerDialog(std::string_view fileUrl, std::string_view siteUrl);
    ChatUserMessageDialog& ShowUserMessageDialog(ChatUserDef&, ChatHandler&, ChatMessageDef*);
    // If it is open, it only changes its mode.
    ConsoleModalMenuDialog& ShowConsoleModalMenuDialog(
        OstvarsGameController* controller, ConsoleMenuMode, Hero* = nullptr);
    AdminDialog& ShowAdminDialog();
    TestingDialog& ShowTestingDialog(OstvarsGameController* controller);
    CenterPortraitDialog& ShowCenterPortraitDialog(OstvarsGameController* controller);
    AlphaDialog& ShowAlphaDialog(OstvarsGameController* controller, Game&);
    ChangeHeroInstanceDialog& ShowChangeHeroInstanceDialog(Hero&, Callback<void(QuellaneGameInstance*)>);
    void DismissReloadDialogs();

    // --- The one shared tooltip, on the dialog layer

    // Fills it and shows it beside `source`.
    void InitShowColoredToolTip(
        ToolTipData&, const Rect& source, ToolTipPosition, ToolTipAlignment = ToolTipAlignment::Center);
    // The same in two steps.
    void InitColoredToolTip(ToolTipData&, const ToolTipLook& = {});
    // Comes after InitColoredToolTip: it takes no data itself, so it shows what the tooltip was
    // last filled with. The padding and alignment have to be given here.
    void ShowColoredToolTip(const Rect& source, ToolTipPosition, std::int32_t padding, ToolTipAlignment);
    // The check matters when the pointer goes straight from item A to item B. If B has filled the
    // tooltip before A reports that the pointer left, a call with A's data changes nothing and B's
    // tooltip stays.
    void HideColoredToolTip(ToolTipData&); // only while it shows that data: use this one when the pointer leaves
    void HideColoredToolTip(); // in any case
    // Separate from the shared tooltip and kept in an object of its own, which is refilled at each
    // call. The place is a point, not a rectangle to stand beside.
    void ShowTikkorUpgradeTip(TikkorPieceDef&, TikkorPieceDef& upgraded, std::int32_t cost, float x, float y);
    // May be called at any time, even if no tip has ever been shown.
    void HideTikkorUpgradeTip();

private:
    // Empty until then, so code that merely hides the tooltip has to reckon with null.
    Ref<ColoredGameToolTip> toolTip; // made for the first use
    // Weak, so the tooltip doesn't keep alive the data of an item that is gone. HideColoredToolTip
    // compares against it to tell whose data is showing.
    Weak<ToolTipData> toolTipData; // what it was filled with last
    // Hiding takes the tip off the screen but leaves it here for the next call, so being non-null
    // doesn't mean that it is visible.
    Ref<TikkorUpgradeTip> upgradeTip; // made for the first use
};

// Settings for ShowGenericConfirmationDialog, which takes the body text separately. A caller who
// fills one in needs this definition and not just a forward declaration.
struct ConfirmationOptions {
    std::string title;
    std::string yesText;
    std::string noText;
    std::string iconGraphicName;
    // Unset and 0 are different: 0 is a coordinate, unset means that no place was given. The same
    // goes for startY.
    std::optional<std::int32_t> startX;
    std::optional<std::int32_t> startY;
    // Confirming and cancelling have a callback each, without arguments. Either can be left empty
    // by a caller who has nothing to do in that case.
    Callback<void()> confirm;
    Callback<void()> cancel;
    std::optional<Color> highlight;
    // Being optional, it keeps "no automatic confirmation" apart from a value of 0.
    std::optional<float> autoConfirm;
    bool hold = false;
    bool instantShow = false;
    bool instantHide = false;
};

// Says what the shop is to show. The fields are empty or false unless set, apart from what Symbol
// makes of its own default, so a caller names only what it wants.
struct ShopRequest {
    Symbol category;
    std::string itemKey;
    Callback<void()> purchased;
    // For several items; itemKey above holds a single one. They are separate fields, and setting
    // one doesn't fill the other.
    std::vector<std::string> itemKeys;
    bool itemView = false;
};

}
