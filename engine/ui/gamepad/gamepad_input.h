#pragma once

#include "engine/core/simple_timer.h"
#include "engine/names.h"
#include "engine/ui/forward.h"
#include "engine/ui/gamepad/kept_presses.h"

namespace engine
{

enum class GamepadButton : std::int32_t;

// Reads the connected gamepad. Without one, nothing is ever pushed or pressed.
//
// The GamepadManager owns it. In each frame it calls Update, then asks for all buttons and sticks, then calls
// LateUpdate. Until then a push counts as an impulse, however often it is asked for.
class GamepadInput : public base::Object
{
public:
    explicit GamepadInput(GamepadDevice device);

    // --- As it is now. Vectors have y up.

    Vector2 LeftStick() const; // zero near the middle
    Vector2 RightStick() const; // zero near the middle
    Vector2 DPad() const;
    float LeftTrigger() const; // 0 … 1
    float RightTrigger() const;

    // --- What changed since the last poll

    Vector2 AnalogStickEngaged(GamepadAxis axis, GamepadAxisMode mode); // zero when it isn't
    // The buttons of the D-pad never are: it is an axis.
    bool GetButtonDown(GamepadButton button);
    bool GetButtonHeld(GamepadButton button);
    bool GetButtonUp(GamepadButton button);
    // For a press that at once puts something else in its place, which may cost something: a quick second one isn't
    // meant for that.
    void IgnoreSecondPress();
    bool Ignores(GamepadButton button) const { return button == ignored && ignored != GamepadButton{}; }

    void Update();
    void LateUpdate();

    // --- While a dialog moves, nobody polls, but people press on

    void KeepPresses(IGamepadElementOwner* next); // instead of a poll: those made in this frame
    void ForgetPresses() { kept.Forget(); }
    void Opens(IGamepadElementOwner& dialog); // the player did it if a button is being handled
    void GiveKeptPress(IGamepadElementOwner* owner); // the oldest one, to the poll that has begun

private:
    struct Layout;
    struct Stick {
        bool pushed = false; // at the last update
        Vector2 impulse; // of this poll
        Vector2 sustained; // at the end of the last poll
    };
    struct Trigger {
        bool pulled = false;
        bool impulse = false;
        bool sustained = false;
    };

    Vector2 Now(GamepadAxis axis) const;
    Stick& StickOf(GamepadAxis axis) { return sticks[std::size_t(axis)]; }
    Vector2 Impulse(GamepadAxis axis);
    Vector2 Sustained(GamepadAxis axis);
    static bool IsTrigger(GamepadButton button);
    Trigger& TriggerOf(GamepadButton button);
    bool IsPulled(GamepadButton button) const;
    bool IsNewlyPulled(GamepadButton button);
    bool IsNew(GamepadButton button);
    void KeepNewPresses();
    void SetIgnored(GamepadButton button);
    void HearAgain() { SetIgnored({}); }

    const Layout& layout;
    std::array<Stick, 4> sticks; // by GamepadAxis
    std::array<Trigger, 2> triggers;
    GamepadButton handled{}; // the last one that was pressed or let go in this poll
    KeptPresses kept;
    GamepadButton ignored{}; // a press of it would be the second one of a double press
    SimpleTimer untilHeard; // the ignored one
};

}
