#include "game/dialogs/game_dialogs.h"

#include "base/text.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/dialogs/message_box_large.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/dialogs/auto_credit_coupon_dialog.h"
#include "game/dialogs/campaign_map/campaign_map_dialog.h"
#include "game/dialogs/dont_show_again_dialog.h"
#include "game/dialogs/event/event_faq_dialog.h"
#include "game/dialogs/features/soft_reset_warning_dialog.h"
#include "game/dialogs/features/specialization_dialog.h"
#include "game/dialogs/generic_award_popup.h"
#include "game/dialogs/generic_confirmation_dialog.h"
#include "game/dialogs/gold_doubled_message.h"
#include "game/dialogs/hero/hero_feat_slot_select_dialog.h"
#include "game/dialogs/hero/hero_info_dialog_panel.h"
#include "game/dialogs/info/changelog_dialog.h"
#include "game/dialogs/info/news_dialog.h"
#include "game/dialogs/info/newsletter_dialog.h"
#include "game/dialogs/known_wait_message_box.h"
#include "game/dialogs/load_formation_recall_message_box.h"
#include "game/dialogs/loading_exception_dialog.h"
#include "game/dialogs/main_menu_dialog.h"
#include "game/dialogs/new_adventure_notification.h"
#include "game/dialogs/widgets/pretty_message_box.h"
#include "game/dialogs/widgets/rate_us_dialog.h"
#include "game/dialogs/widgets/recalling_valdruns_box.h"
#include "game/dialogs/widgets/single_line_input_box.h"
#include "game/game_text.h"
#include "game/hud/ui_settings.h"
#include "game/widgets/colored_game_tool_tip.h"
#include "game/widgets/tool_tip_data.h"

namespace game
{

using engine::DialogManager;
using engine::UseLayer;

namespace
{

template <class T, class... Arguments>
T& Open(UseLayer layer, Arguments&&... arguments)
{
    T& dialog = DialogManager::Instance().GetDialog<T>(layer);
    dialog.Show(std::forward<Arguments>(arguments)...);
    return dialog;
}

UseLayer LayerFor(const PrettyBoxOptions& options)
{
    return options.overLayer ? UseLayer::DialogsOver : UseLayer::Dialogs;
}

}

// --- Message boxes

engine::Dialog& GameDialogs::ShowPrettyMessageBox(std::string_view message, std::string_view okText,
    std::string_view closeText, Callback<void(bool ok)> answered, const PrettyBoxOptions& options)
{
    if (UISettings::UseLargeMessageBox)
        return Open<engine::MessageBoxLarge>(
            LayerFor(options), message, okText, closeText, std::move(answered), engine::MessageBox::Options());
    return Open<PrettyMessageBox>(LayerFor(options), message, okText, closeText, std::move(answered), options);
}

RecallingValdrunsBox& GameDialogs::ShowRecallingValdrunsBox(
    std::string_view message, std::string_view cancelText, Callback<void()> onCancel, const PrettyBoxOptions& options)
{
    return Open<RecallingValdrunsBox>(LayerFor(options), message, cancelText, std::move(onCancel), options);
}

GenericConfirmationDialog& GameDialogs::ShowGenericConfirmationDialog(
    std::string_view body, const ConfirmationOptions& options)
{
    return Open<GenericConfirmationDialog>(UseLayer::Dialogs, body, options);
}

DontShowAgainDialog& GameDialogs::ShowMessageBoxWithDontShowAgain(std::string_view body,
    Callback<void(bool yes)> answered, Callback<void(bool checked)> toggled, std::string_view okText,
    std::string_view cancelText)
{
    return Open<DontShowAgainDialog>(UseLayer::Dialogs, body, std::nullopt, std::nullopt, std::move(answered),
        std::move(toggled), okText, cancelText);
}

DontShowAgainDialog& GameDialogs::ShowShopSoftPurchaseWarningDialog(std::string_view body,
    std::optional<std::int32_t> x, std::optional<std::int32_t> y, Callback<void(bool yes)> answered,
    Callback<void(bool checked)> toggled)
{
    return Open<DontShowAgainDialog>(
        UseLayer::Dialogs, body, x, y, std::move(answered), std::move(toggled), "Ok", "Cancel");
}

DontShowAgainDialog& GameDialogs::ShowResetUpgradeWarningMessage(
    std::string_view body, Callback<void(bool yes)> answered, Callback<void(bool checked)> toggled)
{
    return ShowMessageBoxWithDontShowAgain(
        body, std::move(answered), std::move(toggled), Text("yep"_sym, "Yep"), Text("nope"_sym, "Nope"));
}

GenericAwardPopup& GameDialogs::ShowGenericRewardPopup(std::string_view message, std::string_view okText,
    std::int32_t iconID, std::string_view reward, std::string_view subDescription, Callback<void()> closed,
    const PrettyBoxOptions& options)
{
    return Open<GenericAwardPopup>(
        LayerFor(options), message, okText, iconID, reward, subDescription, std::move(closed), options);
}

KnownWaitMessageBox& GameDialogs::ShowKnownWaitMessage(
    std::string_view message, float seconds, Callback<void()> waited, std::optional<ScrollingParams> scroll)
{
    return Open<KnownWaitMessageBox>(UseLayer::DialogsOver, message, seconds, std::move(waited), scroll);
}

SingleLineInputBox& GameDialogs::ShowSingleLineInputBox(
    std::string_view title, Callback<void(std::string_view entered)> done)
{
    return Open<SingleLineInputBox>(UseLayer::Dialogs, title, std::move(done));
}

EventFAQDialog& GameDialogs::ShowFAQDialog(
    std::string_view title, std::string_view text, Callback<void()> onHide, UseLayer layer)
{
    auto& dialog = Open<EventFAQDialog>(layer, title, text);
    dialog.OnHideFinish.Add(std::move(onHide));
    return dialog;
}

EventFAQDialog& GameDialogs::ShowFAQDialog(
    std::string_view title, std::span<const std::string> texts, Callback<void()> onHide, UseLayer layer)
{
    return ShowFAQDialog(title, base::Join(texts, "\n"), std::move(onHide), layer);
}

LoadingExceptionDialog& GameDialogs::ShowLoadingError(std::string_view exception)
{
    return Open<LoadingExceptionDialog>(UseLayer::Dialogs, exception);
}

GoldDoubledMessage& GameDialogs::ShowGoldDoubledMessage(double gold)
{
    return Open<GoldDoubledMessage>(UseLayer::Dialogs, gold);
}

ChangelogDialog& GameDialogs::ShowChangelogDialog(UserData& user)
{
    return Open<ChangelogDialog>(UseLayer::Dialogs, user);
}

NewsDialog& GameDialogs::ShowNewsDialog(UserData& user)
{
    return Open<NewsDialog>(UseLayer::DialogsOver, user);
}

NewsletterDialog& GameDialogs::ShowNewsletterDialog()
{
    return Open<NewsletterDialog>(UseLayer::DialogsOver);
}

RateUsDialog& GameDialogs::ShowRateUsDialog()
{
    return Open<RateUsDialog>(UseLayer::Dialogs);
}

engine::Dialog& GameDialogs::ShowLoadFormationRecallMessageBox(
    std::string_view message, Callback<void()> recall, Callback<void()> skip)
{
    return Open<LoadFormationRecallMessageBox>(UseLayer::Dialogs, message, std::move(recall), std::move(skip));
}

NewAdventureNotification& GameDialogs::ShowNewAdventureNotification(AdventureDef& adventure, Callback<void()> closed)
{
    return Open<NewAdventureNotification>(UseLayer::Dialogs, adventure, std::move(closed));
}

AutoCreditCouponDialog& GameDialogs::ShowAutoCreditCoupon(OstvarsGameController* controller, std::int32_t count)
{
    return Open<AutoCreditCouponDialog>(UseLayer::DialogsOver, controller, count);
}

// --- Heroes

engine::Dialog& GameDialogs::ShowHeroInfoPanelDialog(Hero* hero, OstvarsGameController* controller, float x, float y)
{
    HeroInfoDialogPanel& sheet = DialogManager::Instance().GetDialog<HeroInfoDialogPanel>();
    sheet.Init(hero, *controller);
    sheet.Show(x, y);
    return sheet;
}

HeroFeatSlotSelectDialog& GameDialogs::ShowHeroFeatSlotSelect(OstvarsGameController* controller,
    std::vector<HeroFeatDef*> feats, Callback<void(std::int32_t slot)> selected, std::int32_t itemWidth,
    std::int32_t itemHeight, float itemScale)
{
    return Open<HeroFeatSlotSelectDialog>(
        UseLayer::Dialogs, controller, feats, std::move(selected), itemWidth, itemHeight, itemScale);
}

engine::Dialog* GameDialogs::ShowSpecializationDialog(OstvarsGameController* controller,
    std::span<UpgradeDef* const> choices, UpgradeDef*, Callback<void(UpgradeDef*)> selected)
{
    if (controller->GameInstance().InOfflineMode())
        return nullptr;
    std::vector<UpgradeDef*> valid;
    std::ranges::copy_if(choices, std::back_inserter(valid),
        [&](const UpgradeDef* choice) { return choice->IsValidSpecialization(*controller); });
    return &Open<SpecializationDialog>(UseLayer::Dialogs, valid, std::move(selected), controller);
}

// --- Adventures

CampaignMapDialog& GameDialogs::ShowCampaignMapDialog(OstvarsGameController* controller,
    UserInstanceObjectiveHandler* objectives, Callback<void()> onClose, bool allowClose, bool)
{
    return Open<CampaignMapDialog>(UseLayer::Dialogs, controller, *objectives, std::move(onClose), allowClose);
}

void GameDialogs::HideCampaignMap()
{
    if (auto* const map = DialogManager::Instance().GetActiveDialog<CampaignMapDialog>())
        map->Hide();
}

engine::Dialog& GameDialogs::ShowSoftResetWarningBox(
    OstvarsGameController* controller, ResetInfo& info, Callback<void(bool)> answered, bool forceComplete)
{
    return Open<SoftResetWarningDialog>(
        UseLayer::Dialogs, controller->GameInstance(), info, std::move(answered), forceComplete);
}

MainMenuDialog& GameDialogs::ShowMainMenuDialog(OstvarsGameController* controller)
{
    return Open<MainMenuDialog>(UseLayer::DialogsOver, controller);
}

void GameDialogs::HideSoftResetWarningBox()
{
    if (auto* const box = DialogManager::Instance().GetActiveDialog<SoftResetWarningDialog>())
        box->Hide();
}

// --- The tooltip

void GameDialogs::InitShowColoredToolTip(
    ToolTipData& data, const Rect& source, ToolTipPosition position, ToolTipAlignment alignment)
{
    constexpr std::int32_t padding = 25;
    InitColoredToolTip(data, {.reduceSpacing = true});
    ShowColoredToolTip(source, position, padding, alignment);
}

void GameDialogs::InitColoredToolTip(ToolTipData& data, const ToolTipLook& look)
{
    if (!toolTip)
        toolTip = New<ColoredGameToolTip>();
    toolTipData = &data;
    toolTip->Init(data, look);
}

void GameDialogs::ShowColoredToolTip(
    const Rect& source, ToolTipPosition position, std::int32_t padding, ToolTipAlignment alignment)
{
    toolTip->Show(*DialogManager::Instance().GetDialogLayer(), source, position, padding, alignment);
}

void GameDialogs::HideColoredToolTip(ToolTipData& data)
{
    if (toolTipData == &data)
        HideColoredToolTip();
}

void GameDialogs::HideColoredToolTip()
{
    if (toolTip)
        toolTip->Hide();
}

// --- All of them

void GameDialogs::DismissReloadDialogs()
{
    DialogManager::Instance().DismissReloadDialogs();
}

}
