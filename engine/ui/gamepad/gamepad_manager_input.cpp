/*
 * Polls the gamepad and brings what it reports to the selected element and the active owner.
 * StartsPoll decides in each Update whether to poll, or to keep the presses for later because the
 * controls are locked. Poll asks for sticks, then buttons, between the input's Update and
 * LateUpdate; PollAxis and PollButton turn the answers into events and add the repeats that the
 * cadences time. AxisEngaged and ButtonPressed route an event, PassToNextOwner sends it to the
 * owner below. A handler may change the focus, which stops the cadences, so the polls check for
 * that before they start one.
 */
#include "base/log.h"
#include "base/scoped.h"
#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/core/i_gamepad_element.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_focus_ring.h"
#include "engine/ui/gamepad/gamepad_input.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/gamepad/gamepad_selector_wheel.h"
#include "engine/ui/gamepad/gamepad_utils.h"
#include "platform/input/gui.h"

namespace engine
{

namespace
{

// These fix what a poll asks for and in which order; the lists given to Update can only leave
// something out.
constexpr std::array allAxes{GamepadAxis::LeftStick, GamepadAxis::RightStick, GamepadAxis::DPad};
// The D-pad's buttons arrive as its axis.
constexpr std::array allButtons{GamepadButton::A, GamepadButton::B, GamepadButton::X, GamepadButton::Y,
    GamepadButton::LeftBump, GamepadButton::RightBump, GamepadButton::LeftTrigger, GamepadButton::RightTrigger,
    GamepadButton::L3, GamepadButton::R3, GamepadButton::Select, GamepadButton::Start};

void LogUse(base::Object& user, GamepadButton button)
{
    if (base::Log::Wants("gamepad"_sym))
        base::Log::Detail("gamepad"_sym, base::Concat(user.ClassName(), " used button ", std::int32_t(button)));
}

}

// --- Polls

void GamepadManager::Update(float)
{
    if (StartsPoll())
        Poll(allAxes, {});
    ShowFocus();
}

void GamepadManager::Update(float, std::span<const GamepadAxis> openAxes, std::span<const GamepadButton> blockedButtons)
{
    if (StartsPoll())
        Poll(openAxes, blockedButtons);
    ShowFocus();
}

// Polls only in a frame's first pass: the others see no presses.
bool GamepadManager::StartsPoll()
{
    FollowFocus(); // the owner may be gone without a word
    if (EnterFrameManager::Instance().CurrentFrameRealTimeElapsed <= 0 || !DetectInput)
        return false;
    if (!IsLocked())
        return ActiveOwner();
    // The lock is in front, so place 1 holds the owner that comes next. With lock, tutorial and
    // dialog in the queue, the presses are kept for the dialog, as UsedOwner would choose once the
    // lock is gone; with lock and tutorial alone, for the tutorial.
    IGamepadElementOwner* const next = OwnerAt(1);
    const bool explains = next && PriorityOf(*next) == GamepadPriority::TutorialController;
    input->KeepPresses(explains && OwnerAt(2) ? OwnerAt(2) : next);
    return false;
}

void GamepadManager::Poll(std::span<const GamepadAxis> axes, std::span<const GamepadButton> blockedButtons)
{
    KeepSelectionShown();
    KeepSelectionBelowTutorial();
    const Ref<GamepadInput> polled = input; // a handler may look for gamepads again
    polled->Update();
    polled->GiveKeptPress(UsedOwner());
    // DetectInput is asked each time, because a handler may switch it off; the rest of the poll
    // then falls silent, but LateUpdate still runs.
    for (const GamepadAxis axis : allAxes)
        if (DetectInput && std::ranges::find(axes, axis) != axes.end())
            PollAxis(axis);
    // The other way round from the axes: this list names what is left out, so an empty one blocks
    // nothing.
    for (const GamepadButton button : allButtons)
        if (DetectInput && std::ranges::find(blockedButtons, button) == blockedButtons.end())
            PollButton(button);
    polled->LateUpdate();
}

void GamepadManager::PollAxis(GamepadAxis axis)
{
    // The D-pad is asked for by itself but told as the left stick, and shares its cadence: letting
    // go of either stops the repeats of both.
    const GamepadAxis told = axis == GamepadAxis::DPad ? GamepadAxis::LeftStick : axis;
    GamepadCadence& cadence = axisCadences[std::size_t(told)];
    const std::uint32_t focus = focusChanges;
    if (const Vector2 stick = input->AnalogStickEngaged(axis, GamepadAxisMode::Impulse); stick != Vector2()) {
        MouseUpdater::Instance().LayAside();
        AxisEngaged(told, GamepadAxisMode::Impulse, stick);
        if (focus != focusChanges)
            return; // the new focus shouldn't get the repeats
        if (cadence.Running())
            cadence.Next();
        else
            cadence.Start(GamepadUtils::GetDirectionFromVector(stick));
    } else if (const Vector2 held = input->AnalogStickEngaged(axis, GamepadAxisMode::Sustain); held != Vector2()) {
        AxisEngaged(told, GamepadAxisMode::Sustain, held);
        // A focus change, perhaps in the call above, has stopped the cadence: the held stick then
        // gives no more impulses until it is pushed again.
        if (!cadence.Running())
            return;
        const AxisDirection direction = GamepadUtils::GetDirectionFromVector(held);
        // Turning a held stick from right to up gives an impulse in the same poll; holding it
        // right waits until the cadence is due.
        if (direction != cadence.Direction())
            cadence.Start(direction); // as if it were pushed anew
        else if (cadence.IsDue())
            cadence.Next();
        else
            return;
        AxisEngaged(told, GamepadAxisMode::Impulse, held);
    } else if (const Vector2 last = input->AnalogStickEngaged(axis, GamepadAxisMode::Release); last != Vector2()) {
        cadence.Stop();
        AxisEngaged(told, GamepadAxisMode::Release, last);
    }
}

void GamepadManager::PollButton(GamepadButton button)
{
    GamepadCadence& cadence = buttonCadences[std::size_t(button)];
    const std::uint32_t focus = focusChanges;
    if (input->GetButtonDown(button)) {
        MouseUpdater::Instance().LayAside();
        cadence.Stop();
        mayRepeat = false;
        ButtonPressed(button, GamepadButtonMode::Down);
        // After a focus change ChangeOwner has stopped the cadences; starting one now would repeat
        // the button into the new owner.
        if (mayRepeat && focus == focusChanges)
            cadence.Start();
    } else if (input->GetButtonHeld(button)) {
        ButtonPressed(button, GamepadButtonMode::Hold);
        // The Hold above may have changed the focus and stopped the cadence, so this is asked
        // afterwards.
        if (!cadence.Running() || !cadence.IsDue())
            return;
        cadence.Next();
        const base::Scoped repeats(repeatsButton, true);
        ButtonPressed(button, GamepadButtonMode::Down);
    } else if (input->GetButtonUp(button)) {
        cadence.Stop();
        ButtonPressed(button, GamepadButtonMode::Up);
    }
}

// Called when the focus changes: buttons that are held don't repeat until they are pressed again.
void GamepadManager::StopCadences()
{
    for (GamepadCadence& cadence : buttonCadences)
        cadence.Stop();
    for (GamepadCadence& cadence : axisCadences)
        cadence.Stop();
}

bool GamepadManager::IsCadenceEvent(GamepadButton button) const
{
    // The first Down is handled before its cadence starts and gives false, the repeats give true.
    // A button whose handler didn't ask for repeats gives false however long it is held, and so
    // does a value outside the array.
    return std::size_t(button) < buttonCadences.size() && buttonCadences[std::size_t(button)].Running();
}

bool GamepadManager::IsCadenceEvent(GamepadAxis axis) const
{
    return axisCadences[std::size_t(axis)].Running();
}

// --- Routes

void GamepadManager::ButtonPressed(GamepadButton button, GamepadButtonMode mode)
{
    // B leaves the text field that the player types into, and nothing else.
    if (button == GamepadButton::B && mode == GamepadButtonMode::Down && !platform::Gui::FocusedControl().empty())
        return platform::Gui::FocusControl({});
    IGamepadElement* const selected = SelectedElement();
    if (selected && IsShown(*selected) && selected->OnGamepadButton(button, mode)) // what nobody sees buys nothing
        return LogUse(selected->AsObject(), button);
    if (IGamepadElementOwner* const owner = ActiveOwner(); owner && owner->OnGamepadOwnerButton(button, mode))
        return LogUse(owner->AsObject(), button);
    if (button == GamepadButton::Start && mode == GamepadButtonMode::Down)
        StartButtonDefaultBehaviour();
}

void GamepadManager::AxisEngaged(GamepadAxis axis, GamepadAxisMode mode, Vector2 vector)
{
    if (IGamepadElement* const selected = SelectedElement(); selected && selected->OnGamepadAxis(axis, mode, vector))
        return;
    IGamepadElementOwner* const owner = ActiveOwner();
    if (!owner || owner->OnGamepadOwnerAxis(axis, mode, vector))
        return;
    // Only a push or a repeat moves the selection; Sustain comes in each poll while the stick is
    // held and would race through the elements.
    if (axis != GamepadAxis::LeftStick || mode != GamepadAxisMode::Impulse)
        return;
    if (SelectedElement())
        Moved(vector, false);
    else
        ShiftElement(1, false); // without a selection the stick selects the first element
}

template <class Route>
void GamepadManager::PassToNextOwner(Route route)
{
    IGamepadElementOwner* const below = OwnerAt(1);
    // When the event is already being passed to the owner below, it stays there and doesn't go on
    // to a third.
    if (!below || below == ActiveOwner() || IsLocked())
        return;
    const auto useElements = [this] {
        CollectElements();
        if (const IGamepadElement* const selected = SelectedElement(); !selected || !IsListed(selected))
            SelectStartingElement();
    };
    {
        const base::Scoped passes(standIn, Weak(below));
        useElements();
        route();
    }
    // While standIn was set, FollowFocus did nothing and a newly pushed owner didn't count as
    // active, so a change made by the handler is caught up on here. Otherwise the list still holds
    // the other owner's elements and is collected again.
    if (focused != ActiveOwner())
        ChangeOwner();
    else if (ActiveOwner())
        useElements();
}

// The player uses a dialog below a tutorial as if it were the active owner, so it shows what is selected.
void GamepadManager::KeepSelectionBelowTutorial()
{
    IGamepadElementOwner* const used = UsedOwner();
    const bool isBelow = used != ActiveOwner() && !SelectedElement();
    // The first poll finds another owner noted here, or none, and refreshes the one below; later
    // polls find the same one and only keep its selection shown.
    const bool isNew = std::exchange(usedBelow, isBelow ? used : nullptr) != used;
    if (!isBelow)
        return;
    {
        const base::Scoped standsIn(standIn, Weak(used));
        if (isNew)
            RefreshOwner();
        else
            KeepSelectionShown();
    }
    // With standIn put back, the list has to hold the tutorial's own elements again.
    CollectElements();
}

void GamepadManager::PassButtonToNextOwner(GamepadButton button, GamepadButtonMode mode)
{
    // The whole route runs for the owner below, up to Start's default behaviour; a handler that
    // passes Start on and then returns false can let the outer route run that a second time.
    PassToNextOwner([&] { ButtonPressed(button, mode); });
}

void GamepadManager::PassAxisToNextOwner(GamepadAxis axis, GamepadAxisMode mode, Vector2 vector)
{
    PassToNextOwner([&] { AxisEngaged(axis, mode, vector); });
}

// --- Selector wheel. Its owner passes the input on.

void GamepadManager::AddSelectorWheel(Vector2 position, std::span<const GamepadSelectorWheelDetails> items,
    std::int32_t outerRadius, std::int32_t thickness)
{
    if (!wheel)
        wheel = New<GamepadSelectorWheel>();
    EventDispatcher.WheelShown(true);
    wheel->Init(position, outerRadius, thickness, items);
}

void GamepadManager::RemoveSelectorWheel()
{
    if (!IsSelectorWheelActive())
        return;
    EventDispatcher.WheelShown(false);
    wheel->Clear();
}

bool GamepadManager::IsSelectorWheelActive() const
{
    // Null until the first wheel is added, so the calls below do nothing before that.
    return wheel && wheel->Active;
}

void GamepadManager::RefreshSelectorWheel(std::span<const GamepadSelectorWheelDetails> items)
{
    if (IsSelectorWheelActive())
        wheel->Refresh(items);
}

void GamepadManager::WheelSelectionChanged(Vector2 stick)
{
    if (IsSelectorWheelActive())
        wheel->AnalogStickMoved(stick);
}

void GamepadManager::WheelSelectionConfirmed(GamepadButton button)
{
    if (IsSelectorWheelActive())
        wheel->ActivateItem(button);
}

// --- What the player sees

void GamepadManager::FollowSelection()
{
    // A ring without a parent is left to the next Update.
    if (ring->Parent())
        ShowFocus();
}

void GamepadManager::ShowFocus()
{
    const IGamepadElementOwner* const owner = ActiveOwner();
    const Waiting* shown = FindWaiting(owner);
    // A tutorial without elements lets the player use what it explains.
    if (shown && !shown->selected && shown->priority == GamepadPriority::TutorialController)
        shown = FindWaiting(OwnerAt(1));
    // Nothing is ringed while the wheel is active, and a selected element that is gone or hidden
    // gives an empty Rect.
    IGamepadElement* const selected = shown && !IsSelectorWheelActive() ? shown->selected.Get() : nullptr;
    ring->Surround(selected && IsShown(*selected) ? GamepadUtils::GetRingedRect(*selected) : Rect());
}

}
