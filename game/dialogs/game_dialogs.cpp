/*
 * Opens the game's common message boxes and small dialogs and runs its one coloured tooltip. The
 * Show methods choose a layer, pass their texts and callbacks to OpenDialog() and return the
 * dialog, so that the caller can go on working with it. The tooltip is made at its first use and
 * then shared by all callers: InitColoredToolTip() fills it, ShowColoredToolTip() places it, and
 * toolTipData remembers whose data it holds.
 */
#include "game/dialogs/game_dialogs.h"

#include "base/text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/dialogs/message_box_large.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "game/console/menu/console_main_menu_dialog.h"
#include "game/dialogs/auto_credit_coupon_dialog.h"
#include "game/dialogs/dont_show_again_dialog.h"
#include "game/dialogs/event/event_faq_dialog.h"
#include "game/dialogs/generic_award_popup.h"
#include "game/dialogs/generic_confirmation_dialog.h"
#include "game/dialogs/gold_doubled_message.h"
#include "game/dialogs/known_wait_message_box.h"
#include "game/dialogs/load_formation_recall_message_box.h"
#include "game/dialogs/loading_exception_dialog.h"
#include "game/dialogs/main_menu_dialog.h"
#include "game/dialogs/new_adventure_notification.h"
#include "game/dialogs/open_dialog.h"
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

// Used by each method here that takes PrettyBoxOptions, so overLayer means the same for all of
// them.
UseLayer LayerFor(const PrettyBoxOptions& options)
{
    return options.overLayer ? UseLayer::DialogsOver : UseLayer::Dialogs;
}

}

// --- Message boxes

engine::Dialog& GameDialogs::ShowPrettyMessageBox(std::string_view message, std::string_view okText,
    std::string_view closeText, Callback<void(bool ok)> answered, const PrettyBoxOptions& options)
{
    // The large box gets default options of its own; of the caller's options only overLayer counts
    // here. The two boxes are different classes, which is why the method returns their base.
    if (UISettings::UseLargeMessageBox)
        return OpenDialog<engine::MessageBoxLarge>(
            LayerFor(options), message, okText, closeText, std::move(answered), engine::MessageBox::Options());
    return OpenDialog<PrettyMessageBox>(LayerFor(options), message, okText, closeText, std::move(answered), options);
}

engine::Dialog& GameDialogs::Ask(std::string_view question, Callback<void()> yes)
{
    // Only a yes is passed on; the caller doesn't hear of a no. The callback is copied into the
    // lambda, as the answer comes after this method has returned.
    const auto answered = [yes](bool isYes) {
        if (isYes)
            yes();
    };
    return ShowPrettyMessageBox(
        question, game::Text("YES_TEXT"_sym, "Yes"), game::Text("NO_TEXT"_sym, "No"), Bind(this, answered));
}

RecallingValdrunsBox& GameDialogs::ShowRecallingValdrunsBox(
    std::string_view message, std::string_view cancelText, Callback<void()> onCancel, const PrettyBoxOptions& options)
{
    return OpenDialog<RecallingValdrunsBox>(LayerFor(options), message, cancelText, std::move(onCancel), options);
}

GenericConfirmationDialog& GameDialogs::ShowGenericConfirmationDialog(
    std::string_view body, const ConfirmationOptions& options)
{
    return OpenDialog<GenericConfirmationDialog>(UseLayer::Dialogs, body, options);
}

DontShowAgainDialog& GameDialogs::ShowMessageBoxWithDontShowAgain(std::string_view body,
    Callback<void(bool yes)> answered, Callback<void(bool checked)> toggled, std::string_view okText,
    std::string_view cancelText)
{
    // The two empty values stand where ShowShopSoftPurchaseWarningDialog() passes its x and y, so
    // this form asks for no particular position.
    return OpenDialog<DontShowAgainDialog>(UseLayer::Dialogs, body, std::nullopt, std::nullopt, std::move(answered),
        std::move(toggled), okText, cancelText);
}

DontShowAgainDialog& GameDialogs::ShowShopSoftPurchaseWarningDialog(std::string_view body,
    std::optional<std::int32_t> x, std::optional<std::int32_t> y, Callback<void(bool yes)> answered,
    Callback<void(bool checked)> toggled)
{
    return OpenDialog<DontShowAgainDialog>(
        UseLayer::Dialogs, body, x, y, std::move(answered), std::move(toggled), "Ok", "Cancel");
}

DontShowAgainDialog& GameDialogs::ShowResetUpgradeWarningMessage(
    std::string_view body, Callback<void(bool yes)> answered, Callback<void(bool checked)> toggled)
{
    // Only the button texts differ from the general form, so a change there affects this one, too.
    return ShowMessageBoxWithDontShowAgain(
        body, std::move(answered), std::move(toggled), Text("yep"_sym, "Yep"), Text("nope"_sym, "Nope"));
}

GenericAwardPopup& GameDialogs::ShowGenericRewardPopup(std::string_view message, std::string_view okText,
    std::int32_t iconID, std::string_view reward, std::string_view subDescription, Callback<void()> closed,
    const PrettyBoxOptions& options)
{
    // The options are used twice: here for the layer, and by the popup itself.
    return OpenDialog<GenericAwardPopup>(
        LayerFor(options), message, okText, iconID, reward, subDescription, std::move(closed), options);
}

KnownWaitMessageBox& GameDialogs::ShowKnownWaitMessage(
    std::string_view message, float seconds, Callback<void()> waited, std::optional<ScrollingParams> scroll)
{
    // Has no options to choose a layer by and always uses DialogsOver, unlike the input box below.
    return OpenDialog<KnownWaitMessageBox>(UseLayer::DialogsOver, message, seconds, std::move(waited), scroll);
}

SingleLineInputBox& GameDialogs::ShowSingleLineInputBox(
    std::string_view title, Callback<void(std::string_view entered)> done)
{
    return OpenDialog<SingleLineInputBox>(UseLayer::Dialogs, title, std::move(done));
}

EventFAQDialog& GameDialogs::ShowFAQDialog(
    std::string_view title, std::string_view text, Callback<void()> onHide, UseLayer layer)
{
    auto& dialog = OpenDialog<EventFAQDialog>(layer, title, text);
    // The dialog isn't given the callback when it is made, so it is added once the dialog is open.
    // Add() leaves room for other listeners to the same event.
    dialog.OnHideFinish.Add(std::move(onHide));
    return dialog;
}

EventFAQDialog& GameDialogs::ShowFAQDialog(
    std::string_view title, std::span<const std::string> texts, Callback<void()> onHide, UseLayer layer)
{
    // Puts each text on a line of its own: "A" and "B" become "A\nB", and an empty span gives an
    // empty text. The joined string lives only until this call returns, so the dialog has to copy
    // what it wants to keep.
    return ShowFAQDialog(title, base::Join(texts, "\n"), std::move(onHide), layer);
}

LoadingExceptionDialog& GameDialogs::ShowLoadingError(std::string_view exception)
{
    return OpenDialog<LoadingExceptionDialog>(UseLayer::Dialogs, exception);
}

GoldDoubledMessage& GameDialogs::ShowGoldDoubledMessage(double gold)
{
    return OpenDialog<GoldDoubledMessage>(UseLayer::Dialogs, gold);
}

RateUsDialog& GameDialogs::ShowRateUsDialog()
{
    return OpenDialog<RateUsDialog>(UseLayer::Dialogs);
}

engine::Dialog& GameDialogs::ShowLoadFormationRecallMessageBox(
    std::string_view message, Callback<void()> recall, Callback<void()> skip)
{
    // Takes one callback for each way out, where the other boxes report a single bool.
    return OpenDialog<LoadFormationRecallMessageBox>(UseLayer::Dialogs, message, std::move(recall), std::move(skip));
}

NewAdventureNotification& GameDialogs::ShowNewAdventureNotification(AdventureDef& adventure, Callback<void()> closed)
{
    return OpenDialog<NewAdventureNotification>(UseLayer::Dialogs, adventure, std::move(closed));
}

AutoCreditCouponDialog& GameDialogs::ShowAutoCreditCoupon(OstvarsGameController* controller, std::int32_t count)
{
    return OpenDialog<AutoCreditCouponDialog>(UseLayer::DialogsOver, controller, count);
}

engine::Dialog& GameDialogs::ShowMainMenuDialog(OstvarsGameController* controller)
{
    // The console menu is a class of its own, so callers get the common base and can't rely on
    // members of either menu.
    if (engine::IsConsole())
        return OpenDialog<ConsoleMainMenuDialog>(UseLayer::DialogsOver, controller);
    return OpenDialog<MainMenuDialog>(UseLayer::DialogsOver, controller);
}

// --- The tooltip

void GameDialogs::InitShowColoredToolTip(
    ToolTipData& data, const Rect& source, ToolTipPosition position, ToolTipAlignment alignment)
{
    constexpr std::int32_t padding = 25;
    // Fills the tooltip before showing it, as ShowColoredToolTip() needs one that exists. Callers
    // who want another look or padding make the two calls themselves.
    InitColoredToolTip(data, {.reduceSpacing = true});
    ShowColoredToolTip(source, position, padding, alignment);
}

void GameDialogs::InitColoredToolTip(ToolTipData& data, const ToolTipLook& look)
{
    // The listener is added together with the tooltip, and so just once; added at each call, it
    // would pile up and move the source several times. It holds a plain pointer, so the tooltip
    // has to live on while the gamepad manager can still call it.
    if (!toolTip) {
        toolTip = New<ColoredGameToolTip>();
        // Lists may still glide to the row that it explains.
        engine::GamepadManager::Instance().EventDispatcher.SelectedElementMoved.Add(
            Bind<&ColoredGameToolTip::MoveSource>(toolTip.Get()));
    }
    // Remembers the address alone, to tell owners apart. An owner therefore has to pass the same
    // object when hiding, not an equal copy.
    toolTipData = &data;
    toolTip->Init(data, look);
}

void GameDialogs::ShowColoredToolTip(
    const Rect& source, ToolTipPosition position, std::int32_t padding, ToolTipAlignment alignment)
{
    // Follows the pointer without a check, so InitColoredToolTip() has to have run at least once.
    toolTip->Show(*DialogManager::Instance().GetDialogLayer(), source, position, padding, alignment);
}

void GameDialogs::HideColoredToolTip(ToolTipData& data)
{
    // Lets an owner hide late without harm: if A's tooltip has been replaced by B's, a call with
    // A's data does nothing and B's stays.
    if (toolTipData == &data)
        HideColoredToolTip();
}

void GameDialogs::HideColoredToolTip()
{
    // Hides the tooltip whoever owns it. Before the first use there is none, and the call does
    // nothing. toolTipData is kept, so its owner can still hide it again.
    if (toolTip)
        toolTip->Hide();
}

// --- All of them

void GameDialogs::DismissReloadDialogs()
{
    // Which dialogs count as reload dialogs is up to the manager; no list of them is kept here.
    DialogManager::Instance().DismissReloadDialogs();
}

}
