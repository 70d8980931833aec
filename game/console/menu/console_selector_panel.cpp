/*
 * Puts a list on the left and a frame with the selected entry's content on the right, and passes
 * the gamepad between the two. `isEntered` decides which side supplies the elements, where the
 * left stick goes and whether A or B is awaited. Enter and Leave change it and keep the list, the
 * menu's prompts and the gamepad manager in step; the page built on this fills in the content
 * through its own overrides.
 */
#include "game/console/menu/console_selector_panel.h"

#include "engine/core/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "game/console/menu/console_modal_menu_dialog.h"
#include "game/console/menu/console_selector.h"

namespace game
{

using engine::GamepadButton;

namespace
{

constexpr std::int32_t listWidth = 412, contentX = 432;
constexpr float edge = 7; // of the frame

}

ConsoleSelectorPanel::ConsoleSelectorPanel(ConsoleModalMenuDialog& menu, std::int32_t rowHeight)
    : ConsoleModalPanel(menu),
      list(New<ConsoleSelector>(rowHeight)),
      frame(engine::AddPanel(*this, "ConsoleBorder", {contentX, 0, 0, 0}))
{
    addChild(list);
    list->OnSelected = Bind<&ConsoleSelectorPanel::RowSelected>(this);
    list->MayEnter = Bind(this, [this] { return MayEnter(); });
}

void ConsoleSelectorPanel::Layout(std::int32_t width, std::int32_t height)
{
    list->Layout(listWidth, height);
    const Vector2 size{float(width - contentX), float(height)};
    frame->SetWidth(size.x);
    frame->SetHeight(size.y);
    // Inside the frame's edge: a page 1728 wide leaves 1728 - 432 = 1296 for the frame and 1282
    // for the content.
    LayoutContent({contentX + edge, edge, size.x - 2 * edge, size.y - 2 * edge});
    list->ShowStates(); // a page may have nothing to enter until it has its room
}

// --- Entering and leaving

void ConsoleSelectorPanel::Enter()
{
    // Asks MayEnter anew instead of relying on what the prompt last showed.
    if (isEntered || list->Selected() < 0 || !MayEnter())
        return;
    // Set before RefreshOwner, which is to find the content's elements and no longer the list's.
    // Entering comes last, when the gamepad has already moved over.
    isEntered = true;
    list->SetEntered(true);
    Menu().ShowBack(false); // the entered row shows B
    engine::GamepadManager::Instance().RefreshOwner();
    Entering();
}

void ConsoleSelectorPanel::Leave()
{
    // Hide calls this whether or not the content was entered, so without an entry it does nothing.
    if (!std::exchange(isEntered, false))
        return;
    list->SetEntered(false);
    Menu().ShowBack(true);
    // Runs before RefreshOwner, so that what the page ends here is over when the gamepad goes back
    // to the list.
    Leaving();
    engine::GamepadManager::Instance().RefreshOwner();
}

void ConsoleSelectorPanel::Hide()
{
    Leave();
}

// --- Gamepad

engine::GamepadElements ConsoleSelectorPanel::GetAllGamepadElements() const
{
    return isEntered ? ContentElements() : list->GetAllGamepadElements();
}

engine::IGamepadElement* ConsoleSelectorPanel::GetDefaultGamepadElement() const
{
    if (!isEntered)
        return list->GetDefaultGamepadElement();
    const engine::GamepadElements elements = ContentElements();
    return elements.empty() ? nullptr : elements.front();
}

bool ConsoleSelectorPanel::OnGamepadOwnerButton(GamepadButton button, engine::GamepadButtonMode mode)
{
    // The content is asked first, also while the list has the gamepad, so A and B enter and leave
    // only when it has no use for them.
    if (ContentButton(button, mode))
        return true;
    // A held button counts once, or a long press would run on into the next step.
    const bool isPressed
        = mode == engine::GamepadButtonMode::Down && !engine::GamepadManager::Instance().IsRepeatedButtonHold();
    if (!isPressed || button != (isEntered ? GamepadButton::B : GamepadButton::A))
        return false;
    if (isEntered)
        Leave();
    else
        Enter();
    // The button is used up even if Enter has refused.
    return true;
}

bool ConsoleSelectorPanel::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    // The right stick reaches the content from the list, too, without entering it; the left one
    // then stays with the list.
    return (isEntered || axis == engine::GamepadAxis::RightStick) && ContentAxis(axis, mode, stick);
}

}
