/*
 * Runs a speech box that pops up, offers a way to close it and tells the tutorial about both. Init
 * clears the closing state and fills the box, Show puts it on the tutorial layer, and Settle marks
 * it as up. The close button waits for two things that may come in either order: the box is up,
 * and ShowCloseButton has come due. Both paths end in OfferCloseButton, which checks the two
 * flags. Init has to come before ShowCloseButton, because it stops the timer and clears the flag.
 */
#include "game/dialogs/features/tutorial_dialog.h"

#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_bottom_context_menu.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/gamepad/gamepad_utils.h"
#include "engine/ui/ui_colors.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/dialogs/widgets/portrait_with_text.h"
#include "game/game_text.h"
#include "game/tutorial/tutorial_events.h"

namespace game
{

using engine::EngineSettings;
using engine::SimpleTween;

namespace
{

constexpr std::int32_t defaultWidth = 760, defaultHeight = 145;
constexpr std::int32_t besideDefaultWidth = 500; // stays free on narrow screens
constexpr float popTime = 0.1f, popScale = 1.1f;
constexpr Color highlight = {1, 0.902f, 0.251f, 1};

}

TutorialDialog::TutorialDialog(OstvarsGameController* controller)
    : controller(controller),
      item(New<PortraitWithText>())
{
    item->OnClose = Bind<&TutorialDialog::CloseClicked>(this);
    item->CloseButton().SetName("send Hedda home");
    item->SetTints(engine::UIConstants::GoldBorder);
    addChild(item);
    // Elsewhere prompts stays null, and the other methods use that to choose between the bar and
    // the button.
    if (EngineSettings::Instance().IsConsole) {
        prompts = New<engine::GamepadBottomContextMenu>("ConsoleContextBG", true);
        prompts->Init(std::array{engine::ConsoleButtonData(
            engine::GamepadButton::B, base::Concat('$', game::Text("CLOSE_TEXT"_sym, "Close")), "Zhavarr20")});
    }
}

engine::DrawableButton& TutorialDialog::CloseButton() const
{
    return item->CloseButton();
}

void TutorialDialog::Init(std::int32_t portraitGraphicID, std::string_view speaker, std::string_view words,
    std::int32_t width, std::int32_t height)
{
    // A timer left from the previous text would otherwise bring up the button on this one.
    closeButtonTimer.Stop();
    closeButtonShown = false;
    item->RemoveCloseButton();
    if (prompts)
        prompts->RemoveFromParent();
    const std::string text
        = engine::GamepadUtils::NameButtons(words, engine::GamepadManager::Instance().GetGamepadDevice());
    item->Init(portraitGraphicID, speaker, "Zhavarr22", text, "Verdana20", true, highlight);
    // A screen 1000 wide gives min(760, 1000 - 500) = 500; from 1260 upwards it is 760.
    const std::int32_t usualWidth = std::min(defaultWidth, EngineSettings::Instance().ScreenWidth - besideDefaultWidth);
    Layout(width > 0 ? width : usualWidth, height > 0 ? height : defaultHeight);
    item->Show(true);
}

void TutorialDialog::Layout(std::int32_t width, std::int32_t height)
{
    currentWidth = width;
    currentHeight = height;
    item->Layout(width, height, width);
    if (!prompts)
        return;
    prompts->Layout();
    // The bar ends flush with the right edge: at a width of 600, a bar 200 wide starts at 400. Its
    // own layout comes first because its width is read here.
    prompts->SetPosition({float(width) - prompts->Width(), item->GetContextY()});
}

Rect TutorialDialog::Place() const
{
    // The bar counts even before it is added, so the place doesn't change when it appears.
    const float height = prompts ? prompts->Y() + float(prompts->BarHeight) : float(currentHeight);
    return {X(), Y(), float(currentWidth), height};
}

// --- Appearing and leaving

void TutorialDialog::Show(bool pop)
{
    engine::DialogManager::Instance().TutorialLayer()->addChild(this);
    scaleTween.Stop();
    if (!pop) {
        ScaleTo(1);
        return Settle();
    }
    isUp = false;
    SetMouseChildren(false); // the player hasn't seen it yet: his click means what lies below
    item->Fold();
    ScaleTo(0);
    // The box grows past its size to 1.1 in 0.1 seconds, then takes another 0.1 to shrink to 1.
    // Only after that does Popped unfold the item and settle.
    scaleTween.Init(Bind<&TutorialDialog::ScaleTo>(this), SimpleTween::EaseLinear, 0, popScale, popTime);
    scaleTween.OnFinish = Bind(this, [this] {
        scaleTween.Init(Bind<&TutorialDialog::ScaleTo>(this), SimpleTween::EaseLinear, popScale, 1, popTime);
        scaleTween.OnFinish = Bind<&TutorialDialog::Popped>(this);
    });
}

void TutorialDialog::ScaleTo(float scale)
{
    SetScaleX(scale);
    SetScaleY(scale);
}

void TutorialDialog::Popped()
{
    item->ExpandOutDialog();
    Settle();
}

void TutorialDialog::Settle()
{
    isUp = true;
    SetMouseChildren(true);
    OfferCloseButton();
}

void TutorialDialog::Hide()
{
    // A tween that ran on would end in Popped and mark the removed box as up again.
    scaleTween.Stop();
    isUp = false;
    RemoveFromParent();
    if (controller)
        controller->GetTutorialEvents().FireTutorialDialogClosed();
}

// --- Closing

void TutorialDialog::ShowCloseButton(float after)
{
    if (after > 0)
        closeButtonTimer.Start(after, Bind<&TutorialDialog::CloseButtonDue>(this));
    else
        CloseButtonDue();
}

void TutorialDialog::CloseButtonDue()
{
    closeButtonShown = true;
    OfferCloseButton();
}

void TutorialDialog::OfferCloseButton()
{
    // After Hide the box isn't up, so a timer that is still running only sets its flag here.
    if (!isUp || !closeButtonShown)
        return;
    if (prompts)
        addChild(prompts);
    else
        item->AddCloseButton();
    if (controller)
        controller->GetTutorialEvents().FireTutorialClipAvailable("tutorial_close_button");
}

void TutorialDialog::CloseClicked()
{
    // The box is hidden first, so the handler can fill and show it again at once. In the other
    // order Hide would take the new text away.
    Hide();
    OnClose();
}

}
