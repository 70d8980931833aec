/*
 * Shows the progress of an offline calculation and, after a delay, offers to skip the rest. The
 * handler given to Show is the source of the skip rules and of whether the calculation still runs.
 * ShowSkipIn sets a deadline that Update polls; OfferSkip then builds the control, and a click,
 * key or gamepad button leads to Skip, which takes it away and calls the stored callback.
 * ShowSkipIn has to follow Show, because Show discards an earlier deadline and callback.
 */
#include "game/dialogs/offline_progress_dialog.h"

#include "engine/core/util/utils_time.h"
#include "engine/display/mouse_updater.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_input.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/gamepad/gamepad_utils.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/progress_bar.h"
#include "game/battle/offline/offline_progress_handler_v2.h"
#include "game/battle/offline/offline_types.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr Vector2 size{550, 150};
constexpr float padding = 20;
constexpr float barHeight = 24;
constexpr Vector2 buttonSize{70, 30};

}

OfflineProgressDialog& GameDialogs::ShowOfflineProgressDialog(OfflineProgressHandlerV2& handler)
{
    auto& dialog = engine::DialogManager::Instance().GetDialog<OfflineProgressDialog>(engine::UseLayer::DialogsOver);
    dialog.Show(handler);
    return dialog;
}

OfflineProgressDialog::OfflineProgressDialog(engine::Drawable* parentClip) : Dialog(parentClip)
{
    engine::AddPanel(*this, "BGStandard", {0, 0, size.x, size.y});
    title = engine::AddLabel(*this, "", "Verdana16", {.at = {0, padding}, .width = size.x, .align = "center"});
    progressText = engine::AddLabel(*this, "", "Verdana12", {.at = {0, 55}, .width = size.x, .align = "center"});
    progress = New<engine::ProgressBar>("QuestBar_QuestProgressBorder", "QuestBar_QuestProgressBar");
    addChild(progress);
    progress->Init(0.2f, 0.6f, 0.5f, false);
    progress->Layout(std::int32_t(size.x - 2 * padding), std::int32_t(barHeight));
    // The bar is 550 - 2 * 20 = 510 wide and starts at 150 - 24 - 20 = 106, which leaves the
    // padding free below it.
    progress->SetPosition({padding, size.y - barHeight - padding});
    DialogWidth = std::int32_t(size.x);
    DialogHeight = std::int32_t(size.y);
    // The dialog outlasts a reload and the player can't close it, so the code that showed it has
    // to call Hide.
    DismissOnReload = false;
    AllowClose = false;
}

// May be called while an earlier showing still has its skip control up, hence the removal first.
// The handler is kept as a plain pointer and not owned, so it must live as long as the dialog uses
// it.
void OfflineProgressDialog::Show(OfflineProgressHandlerV2& with)
{
    RemoveSkip();
    handler = &with;
    onSkip = nullptr;
    offerSkipAt.reset();
    SetTitleText(game::Text("OFFLINEPROGRESSDIALOG_CALCULATING_OFFLINE_TEXT"_sym, "Calculating Offline Progress"));
    SetProgressText(game::Text("OFFLINEPROGRESSDIALOG_STARTING_OFFLINE_TEXT"_sym, "Starting..."));
    SetBarPercent(0);
    ShowDialog(true);
}

void OfflineProgressDialog::SetBarPercent(float percent)
{
    progress->UpdateBar(percent, false);
}

void OfflineProgressDialog::SetTitleText(std::string_view text)
{
    engine::ChangeText(*title, text);
}

void OfflineProgressDialog::SetProgressText(std::string_view text)
{
    engine::ChangeText(*progressText, text);
}

void OfflineProgressDialog::Hide(bool instant)
{
    RemoveSkip();
    onSkip = nullptr;
    // Without this a deadline still ahead could bring up the skip control after the dialog was
    // hidden.
    offerSkipAt.reset();
    Dialog::Hide(instant);
}

// --- Skip

void OfflineProgressDialog::ShowSkipIn(float seconds, Callback<void()> skipped)
{
    // The clock counts milliseconds, so 2.5 seconds set the deadline 2500 ahead.
    offerSkipAt = engine::Utils::GetTimer() + static_cast<std::int64_t>(seconds * 1000);
    onSkip = std::move(skipped);
}

void OfflineProgressDialog::Update(float elapsed)
{
    Dialog::Update(elapsed);
    // OfferSkip clears the deadline, so this happens once for each call of ShowSkipIn.
    if (offerSkipAt && engine::Utils::GetTimer() >= *offerSkipAt)
        OfferSkip();
    if (canSkip)
        skip->SetVisible(handler->Running()); // nothing is left to skip while the result is saved
    // Acts only when the pointer enters or leaves the corner, so the handler isn't called each
    // frame.
    if (canSkip && skipButton && IsPointerNear() != isPointerNear)
        PointerCameNear(!isPointerNear);
}

// Builds one of three forms: a gamepad prompt, a button or a text about the space key. Only the
// button form sets skipButton, and Update relies on that to follow the pointer. Each form sets
// skipSize, which PlaceSkip needs next.
void OfflineProgressDialog::MakeSkip()
{
    skip = New<engine::Drawable>();
    if (engine::IsConsole()) {
        const auto prompt = New<engine::ConsoleButton>();
        skip->addChild(prompt);
        prompt->Init(engine::ConsoleButtonData(
            game::Text("OFFLINEPROGRESSDIALOG_GAMEPAD_HOLD_TO_SKIP"_sym, "Hold [$BUTTON] to Skip Offline Progress",
                {{"$BUTTON", handler->ConsoleSkipButton()}}),
            "Verdana10"));
        prompt->Layout();
        // Adds 5 to each dimension as distance from the screen's corner: a prompt of 200 by 12
        // counts as 205 by 17.
        skipSize = Vector2{prompt->Width(), prompt->ActualHeight()} + Vector2{5, 5};
    } else if (handler->PCSkipModeRule() == PCSkipMode::Button) {
        skipButton = engine::AddButton(*skip, "Button_Green", "", buttonSize);
        LabelSkipButton();
        skipButton->OnClick = Bind<&OfflineProgressDialog::Skip>(this);
        skipSize = buttonSize;
    } else {
        const Ref<engine::Drawable> label = engine::AddLabel(*skip,
            game::Text("OFFLINEPROGRESSDIALOG_PRESS_TO_SKIP"_sym, "Press and Hold [SPACE] to Skip Offline Progress"),
            "Verdana10", {.outlined = true});
        skipSize = Vector2{label->TextWidth(), label->TextHeight()} + Vector2{5, 5};
    }
}

// The control goes into the manager's top layer and not into this dialog, so it doesn't vanish
// with it. RemoveSkip has to undo both that and the gamepad ownership.
void OfflineProgressDialog::OfferSkip()
{
    offerSkipAt.reset();
    canSkip = true;
    MakeSkip();
    engine::DialogManager::Instance().OverLayer()->addChild(skip);
    PlaceSkip();
    if (engine::IsConsole())
        engine::GamepadManager::Instance().PushOwner(*this);
}

// Puts the control into the lower right corner: on a screen of 1920 by 1080, a button of 70 by 30
// lands at 1850, 1050.
void OfflineProgressDialog::PlaceSkip()
{
    const engine::EngineSettings& settings = engine::EngineSettings::Instance();
    skip->SetPosition({float(settings.ScreenWidth) - skipSize.x, float(settings.ScreenHeight) - skipSize.y});
}

void OfflineProgressDialog::ResolutionChanged(std::int32_t width, std::int32_t height)
{
    Dialog::ResolutionChanged(width, height);
    if (skip)
        PlaceSkip();
}

// Show, Hide and Skip all call this. The exchange makes a second call return at once, so ownership
// is given back only if OfferSkip took it.
void OfflineProgressDialog::RemoveSkip()
{
    if (!std::exchange(canSkip, false))
        return;
    if (engine::IsConsole())
        engine::GamepadManager::Instance().RemoveOwner(*this);
    skip->RemoveFromParent();
    skip = nullptr;
    skipButton = nullptr;
    isPointerNear = false;
}

void OfflineProgressDialog::Skip()
{
    if (!canSkip || !handler->Running()) // all is credited, and waits for the server
        return;
    // Removing the control clears canSkip, so a key that is still held can't skip twice. The
    // callback is moved out before it runs, so it may hide this dialog or set a new one without
    // destroying itself.
    RemoveSkip();
    const Callback<void()> skipped = std::exchange(onSkip, nullptr);
    skipped();
}

// Called repeatedly while the key is down, but it counts only in the mode that asks for a key
// press, and only once the offer is up.
void OfflineProgressDialog::SkipKeypress()
{
    if (canSkip && !engine::IsConsole() && handler->PCSkipModeRule() == PCSkipMode::Keypress)
        Skip();
}

// Hold counts as well as Down, so a button pressed before the offer appeared still works. A code
// that matches no button falls back on A. Other buttons return false and stay unhandled.
bool OfflineProgressDialog::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    const bool isDown = mode == engine::GamepadButtonMode::Down || mode == engine::GamepadButtonMode::Hold;
    if (!canSkip || !isDown
        || button
            != engine::GamepadUtils::FindButtonByCode(handler->ConsoleSkipButton()).value_or(engine::GamepadButton::A))
        return false;
    Skip();
    return true;
}

engine::GamepadPriority OfflineProgressDialog::GetGamepadPriority() const
{
    return engine::GamepadPriority::OfflineProgressDialog;
}

// The pointer isn't followed while so many passes run.
bool OfflineProgressDialog::IsPointerNear() const
{
    const engine::EngineSettings& settings = engine::EngineSettings::Instance();
    const Vector2 pointer = engine::MouseUpdater::Instance().CalculateMousePosition();
    // The area is twice the control in both directions: with a 70 by 30 button on 1920 by 1080 it
    // starts at 1780, 1020. The frame rate can thus recover before the pointer reaches the button.
    return pointer.x >= float(settings.ScreenWidth) - 2 * skipSize.x
        && pointer.y >= float(settings.ScreenHeight) - 2 * skipSize.y;
}

void OfflineProgressDialog::LabelSkipButton()
{
    skipButton->SetButtonText(isPointerNear ? game::Text("OFFLINEPROGRESSDIALOG_SKIP"_sym, "SKIP")
                                            : game::Text("OFFLINEPROGRESSDIALOG_HOVER_TO_SKIP"_sym, "Hover to skip"),
        "Verdana8");
}

void OfflineProgressDialog::PointerCameNear(bool isNear)
{
    // Has to come before LabelSkipButton, which picks its text by this flag.
    isPointerNear = isNear;
    LabelSkipButton();
    if (isNear)
        handler->TemporaryRestoreFastFrames();
    else
        handler->EndTemporaryRestoreFastFrames();
}

}
