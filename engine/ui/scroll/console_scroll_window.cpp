/*
 * Gives a list two roles in gamepad navigation: one element of its dialog and, once entered, the
 * owner of its own nodes. A pushes it as owner at the GamepadManager and B removes it; in between,
 * the stick either moves the selection through the manager or scrolls the list directly. Nodes
 * join `active` as they come into view and leave it as they go, and the manager hears of this
 * while the list is the active owner.
 */
#include "engine/ui/scroll/console_scroll_window.h"

#include "base/log.h"
#include "engine/core/gamepad_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/gamepad/gamepad_utils.h"

namespace engine
{

// --- Nodes

void ConsoleScrollFocus::Shown(IGamepadElement& node)
{
    if (!IsConsole() || SnaplessScroll)
        return;
    active.emplace_back(&node);
    GamepadManager& gamepad = GamepadManager::Instance();
    // While another owner is active, the node just waits in `active`, from where
    // GetAllGamepadElements reports it.
    if (gamepad.ActiveOwner() == this)
        gamepad.AddElement(&node);
}

void ConsoleScrollFocus::Returned(IGamepadElement& node)
{
    // The number erased is 0 for nodes that Shown had refused, so the manager isn't asked to
    // remove what it never got from there.
    if (std::erase(active, &node) && GamepadManager::Instance().ActiveOwner() == this)
        GamepadManager::Instance().RemoveElement(&node);
}

void ConsoleScrollFocus::Focus(IGamepadElement& node)
{
    if (!IsConsole())
        return;
    // Added first, so that the node is among the elements by the time it is selected.
    GamepadManager::Instance().AddElement(&node);
    GamepadManager::Instance().SelectElement(&node);
}

IGamepadElementOwner* ConsoleScrollFocus::OwnerThatSelects(const IGamepadElement& node)
{
    return IsConsole() ? GamepadManager::Instance().OwnerThatSelects(node) : nullptr;
}

void ConsoleScrollFocus::SelectFor(IGamepadElementOwner& owner, IGamepadElement& node)
{
    // For an owner that isn't active, just its stored selection changes, and the focus stays where
    // it is.
    if (GamepadManager::Instance().ActiveOwner() == &owner)
        Focus(node);
    else
        GamepadManager::Instance().SetOwnerSelectedElement(owner, &node);
}

GamepadElements ConsoleScrollFocus::GetAllGamepadElements() const
{
    GamepadElements elements(active.begin(), active.end());
    // Weak references to nodes that are gone read as null.
    std::erase(elements, nullptr);
    return elements;
}

IGamepadElement* ConsoleScrollFocus::GetDefaultGamepadElement() const
{
    if (SnaplessScroll)
        return nullptr;
    if (active.empty())
        base::Log::Info("a list without nodes got the gamepad's focus");
    return active.empty() ? nullptr : active.front().Get();
}

// --- As an element of its dialog

bool ConsoleScrollFocus::OnGamepadSelectionChanged(bool selected)
{
    OnSelected(selected);
    return true;
}

bool ConsoleScrollFocus::OnGamepadButton(GamepadButton button, GamepadButtonMode mode)
{
    if (button != GamepadButton::A || mode != GamepadButtonMode::Down)
        return false;
    // A reactive list already gets the stick while selected, so it needs no entering; OnEnterFocus
    // is called all the same.
    if (!Reactive)
        GamepadManager::Instance().PushOwner(*this);
    OnEnterFocus();
    return true;
}

bool ConsoleScrollFocus::OnGamepadAxis(GamepadAxis axis, GamepadAxisMode mode, Vector2 stick)
{
    return Reactive && OnGamepadOwnerAxis(axis, mode, stick);
}

// --- Entered

bool ConsoleScrollFocus::OnGamepadOwnerButton(GamepadButton button, GamepadButtonMode mode)
{
    if (button != GamepadButton::B || mode != GamepadButtonMode::Down)
        return false;
    GiveFocusBack();
    OnExitFocus();
    return true;
}

void ConsoleScrollFocus::GiveFocusBack()
{
    if (IsConsole())
        GamepadManager::Instance().RemoveOwner(*this);
}

bool ConsoleScrollFocus::OnGamepadOwnerAxis(GamepadAxis axis, GamepadAxisMode mode, Vector2 stick)
{
    const AxisDirection direction = GamepadUtils::GetDirectionFromVector(stick);
    const bool vertical = direction == AxisDirection::Up || direction == AxisDirection::Down;
    if (SnaplessScroll) {
        const bool scrolled = vertical && list.ScrollByGamepad(stick);
        // A new push at its end leads on to what stands there.
        return Reactive && !GamepadManager::Instance().IsCadenceEvent(axis) ? scrolled : vertical;
    }
    // Other sticks and modes count as handled, so they have no effect elsewhere while the list is
    // entered.
    if (axis != GamepadAxis::LeftStick || mode != GamepadAxisMode::Impulse)
        return true;
    return GamepadManager::Instance().Moved(vertical ? GamepadUtils::SnapVector(stick) : stick, true);
}

}
