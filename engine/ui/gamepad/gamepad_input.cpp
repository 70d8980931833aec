/*
 * Answers what sticks, triggers and buttons do now, and what has just begun or ended, from the
 * platform's raw input. Within a poll a new push or pull is latched, so several askers see the
 * same one; Update clears these latches, and LateUpdate first records what is held, for the
 * releases of the next poll. While a dialog is awaited, new presses go to the kept ones and are
 * later given to their owner as if they were fresh. The last button that was heard is remembered,
 * so that a quick second press of it can be ignored.
 */
#include "engine/ui/gamepad/gamepad_input.h"

#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "platform/input/input.h"

namespace engine
{

using platform::Input;
using platform::KeyCode;

// The platform's names for the axes and buttons of a device.
struct GamepadInput::Layout {
    Symbol leftX, leftY, rightX, rightY, padX, padY, leftTrigger, rightTrigger;
    bool triggersRestAtMinusOne = false;
    // Each place holds the joystick button number for the same place in buttonsInOrder; -1 means
    // no key. The two triggers come after these ten because they are read as axes.
    std::array<std::int8_t, 10> buttons{-1, -1, -1, -1, -1, -1, -1, -1, -1, -1}; // the first of buttonsInOrder

    static const Layout& Of(GamepadDevice device);
    KeyCode Key(GamepadButton button) const;
};

namespace
{

constexpr float deadZone = 0.3f;
constexpr std::array buttonsInOrder{GamepadButton::A, GamepadButton::B, GamepadButton::X, GamepadButton::Y,
    GamepadButton::LeftBump, GamepadButton::RightBump, GamepadButton::Select, GamepadButton::Start, GamepadButton::L3,
    GamepadButton::R3, GamepadButton::LeftTrigger, GamepadButton::RightTrigger};
constexpr std::array allSticks{GamepadAxis::LeftStick, GamepadAxis::RightStick, GamepadAxis::DPad};

Vector2 OutsideDeadZone(Vector2 stick)
{
    // Measured on the length, not on each axis: (0.2, 0.2) has about 0.28 and counts as rest,
    // while (0.25, 0.25) passes unchanged.
    return stick.Length() < deadZone ? Vector2() : stick;
}

}

// The layouts are static, so the reference stays valid. Any other device gets the empty one, for
// which Key finds no key.
const GamepadInput::Layout& GamepadInput::Layout::Of(GamepadDevice device)
{
    static const Layout none;
    static const Layout xbox{"J_XB360Win_LeftStick_X"_sym, "J_XB360Win_LeftStick_Y"_sym, "J_XB360Win_RightStick_X"_sym,
        "J_XB360Win_RightStick_Y"_sym, "J_XB360Win_DPad_X"_sym, "J_XB360Win_DPad_Y"_sym, "J_XB360Win_LeftTrigger"_sym,
        "J_XB360Win_RightTrigger"_sym, false, {0, 1, 2, 3, 4, 5, 6, 7, 8, 9}};
    static const Layout ps4{"J_PCDS4_LeftStick_X"_sym, "J_PCDS4_LeftStick_Y"_sym, "J_PCDS4_RightStick_X"_sym,
        "J_PCDS4_RightStick_Y"_sym, "J_PCDS4_DPad_X"_sym, "J_PCDS4_DPad_Y"_sym, "J_PCDS4_LeftTrigger"_sym,
        "J_PCDS4_RightTrigger"_sym, true, {1, 2, 0, 3, 4, 5, 13, 9, 10, 11}};
    return device == GamepadDevice::PS4 ? ps4 : device == GamepadDevice::Xbox360Win ? xbox : none;
}

KeyCode GamepadInput::Layout::Key(GamepadButton button) const
{
    const auto place = std::size_t(std::ranges::find(buttonsInOrder, button) - buttonsInOrder.begin());
    // On a PS4 device A is at place 0 and gives joystick button 1; a trigger is at place 10 or 11,
    // beyond the table, and gives None.
    const int number = place < buttons.size() ? buttons[place] : -1;
    return number < 0 ? KeyCode::None : KeyAt(KeyCode::JoystickButton0, number);
}

GamepadInput::GamepadInput(GamepadDevice device) : layout(Layout::Of(device)) { }

// --- Now

Vector2 GamepadInput::LeftStick() const
{
    return OutsideDeadZone({Input::GetAxisRaw(layout.leftX), Input::GetAxisRaw(layout.leftY)});
}

Vector2 GamepadInput::RightStick() const
{
    return OutsideDeadZone({Input::GetAxisRaw(layout.rightX), Input::GetAxisRaw(layout.rightY)});
}

Vector2 GamepadInput::DPad() const
{
    return {Input::GetAxis(layout.padX), Input::GetAxis(layout.padY)};
}

float GamepadInput::LeftTrigger() const
{
    const float value = Input::GetAxisRaw(layout.leftTrigger);
    // Brings a range of -1 to 1 to 0 to 1: -1 becomes 0, and 0 becomes 0.5.
    return layout.triggersRestAtMinusOne ? (value + 1) / 2 : value;
}

float GamepadInput::RightTrigger() const
{
    const float value = Input::GetAxisRaw(layout.rightTrigger);
    return layout.triggersRestAtMinusOne ? (value + 1) / 2 : value;
}

Vector2 GamepadInput::Now(GamepadAxis axis) const
{
    switch (axis) {
    case GamepadAxis::LeftStick:
        return LeftStick();
    case GamepadAxis::RightStick:
        return RightStick();
    case GamepadAxis::DPad:
        return DPad();
    case GamepadAxis::None:
        break;
    }
    return {};
}

// --- Sticks

Vector2 GamepadInput::AnalogStickEngaged(GamepadAxis axis, GamepadAxisMode mode)
{
    if (mode == GamepadAxisMode::Impulse)
        return Impulse(axis);
    const Vector2 sustained = Sustained(axis);
    if (mode == GamepadAxisMode::Sustain)
        return sustained;
    // A release returns the last direction that was held, as the stick itself is back at rest by
    // now.
    return sustained == Vector2() ? StickOf(axis).sustained : Vector2();
}

// Reports a push once, when the stick crosses the threshold. The result stays until Update, so a
// second question in the same poll gets it too; after that the stick must come back below the
// threshold before it counts again.
Vector2 GamepadInput::Impulse(GamepadAxis axis)
{
    Stick& stick = StickOf(axis);
    if (stick.impulse != Vector2())
        return stick.impulse;
    const Vector2 now = Now(axis);
    const bool pushed = now.Length() >= platform::stickActsFrom;
    if (pushed && !stick.pushed)
        stick.impulse = now;
    stick.pushed = pushed;
    return stick.impulse;
}

Vector2 GamepadInput::Sustained(GamepadAxis axis)
{
    // A push already reported as an impulse in this poll isn't also a sustained one.
    if (StickOf(axis).impulse != Vector2())
        return {};
    const Vector2 now = Now(axis);
    return now.Length() >= platform::stickActsFrom ? now : Vector2();
}

// --- Buttons

bool GamepadInput::IsTrigger(GamepadButton button)
{
    return button == GamepadButton::LeftTrigger || button == GamepadButton::RightTrigger;
}

GamepadInput::Trigger& GamepadInput::TriggerOf(GamepadButton button)
{
    return triggers[button == GamepadButton::RightTrigger];
}

bool GamepadInput::IsPulled(GamepadButton button) const
{
    return std::abs(button == GamepadButton::LeftTrigger ? LeftTrigger() : RightTrigger()) >= platform::triggerActsFrom;
}

bool GamepadInput::IsNewlyPulled(GamepadButton button)
{
    Trigger& trigger = TriggerOf(button);
    // The exchange makes this true only on the step from loose to pulled; the latch then keeps the
    // answer for later askers in the same poll.
    const bool before = std::exchange(trigger.pulled, IsPulled(button));
    trigger.impulse |= trigger.pulled && !before;
    return trigger.impulse;
}

bool GamepadInput::IsNew(GamepadButton button)
{
    // The trigger is asked even when it is ignored, so that its state keeps up and a pull still
    // held afterwards doesn't look new.
    const bool isNew = IsTrigger(button) ? IsNewlyPulled(button) : Input::GetKeyDown(layout.Key(button));
    return isNew && !Ignores(button);
}

bool GamepadInput::GetButtonDown(GamepadButton button)
{
    // While kept presses are being given, the device isn't asked at all.
    const bool isHeard = kept.IsGiving() ? kept.IsDown(button) : IsNew(button);
    if (isHeard)
        handled = button;
    return isHeard;
}

bool GamepadInput::GetButtonHeld(GamepadButton button)
{
    // A button whose press is still kept doesn't count as held, since its owner hasn't heard the
    // press yet.
    return !kept.Contains(button) && (IsTrigger(button) ? IsPulled(button) : Input::GetKey(layout.Key(button)));
}

bool GamepadInput::GetButtonUp(GamepadButton button)
{
    // A trigger has no key event, so its release is the difference between the last LateUpdate and
    // now.
    const bool isUp
        = IsTrigger(button) ? TriggerOf(button).sustained && !IsPulled(button) : Input::GetKeyUp(layout.Key(button));
    const bool isHeard = kept.IsUp(button) || (isUp && !kept.Contains(button));
    if (isHeard)
        handled = button; // some cards open their page only now
    return isHeard;
}

void GamepadInput::IgnoreSecondPress()
{
    // Set before the early return, so it becomes false too when no button was handled.
    kept.GoesBack = handled == GamepadButton::B;
    if (handled == GamepadButton::None)
        return;
    SetIgnored(handled);
    untilHeard.Start(platform::doubleClickTime, Bind<&GamepadInput::HearAgain>(this), Repeat::Once, FrameTime::Real);
}

void GamepadInput::SetIgnored(GamepadButton button)
{
    ignored = button;
    // Raised after the change, as listeners call Ignores to read the new value.
    GamepadManager::Instance().EventDispatcher.IgnoredButtonChanged();
}

// --- Polls

void GamepadInput::Update()
{
    handled = GamepadButton::None;
    for (Stick& stick : sticks)
        stick.impulse = {};
    for (Trigger& trigger : triggers)
        trigger.impulse = false;
}

void GamepadInput::LateUpdate()
{
    // Must run before the latches are cleared below. An impulse counts as held, so even a push
    // that lasts a single poll is followed by a release.
    for (const GamepadAxis axis : allSticks)
        StickOf(axis).sustained = StickOf(axis).impulse != Vector2() ? StickOf(axis).impulse : Sustained(axis);
    for (const GamepadButton button : {GamepadButton::LeftTrigger, GamepadButton::RightTrigger})
        TriggerOf(button).sustained = IsPulled(button);
    kept.End();
    Update(); // a question between two polls must see a stick that is still held
}

// --- Kept presses

void GamepadInput::Opens(IGamepadElementOwner& dialog)
{
    // Tells whether a button had already been heard in this poll when the dialog opened.
    kept.Opens(dialog, handled != GamepadButton::None);
}

void GamepadInput::KeepPresses(IGamepadElementOwner* next)
{
    kept.WaitFor(next);
    KeepNewPresses();
}

void GamepadInput::GiveKeptPress(IGamepadElementOwner* owner)
{
    if (!kept.Begin(owner))
        return;
    // Presses made in the meantime are added before one is given, so they aren't lost while older
    // ones are still waiting.
    KeepNewPresses();
    const KeptPresses::Press press = kept.GiveNext();
    // Must follow KeepNewPresses, whose Update would wipe it. Impulse then returns this push as if
    // the stick had just moved.
    StickOf(press.axis).impulse = press.push;
}

// All are asked: a trigger that is still held afterwards isn't a new press.
void GamepadInput::KeepNewPresses()
{
    // Pushes of the right stick aren't kept.
    for (const GamepadAxis axis : {GamepadAxis::LeftStick, GamepadAxis::DPad})
        if (const Vector2 push = Impulse(axis); push != Vector2())
            kept.Add({GamepadButton::None, axis, push});
    for (const GamepadButton button : buttonsInOrder)
        if (IsNew(button))
            kept.Add({button, GamepadAxis::None, {}});
    // Clears the latches, so that a push or pull that is now kept isn't heard a second time in
    // this poll.
    Update();
}

}
