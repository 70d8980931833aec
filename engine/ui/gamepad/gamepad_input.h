#pragma once

#include "engine/core/simple_timer.h"
#include "engine/names.h"
#include "engine/ui/forward.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"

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

    // Keeps new presses for who comes next, a second at most. Only what the player has just opened, or goes back to
    // with B, gets all: below a dialog that closes otherwise, or in one that comes by itself, nobody knows yet what he
    // would buy. One that comes by itself isn't closed either before he can have seen it.
    void KeepPresses(IGamepadElementOwner* next);
    void ForgetPresses() { kept.clear(); }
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
    struct KeptPress {
        GamepadButton button;
        GamepadAxis axis;
        Vector2 push;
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
    bool IsKept(GamepadButton button) const;
    void Keep(KeptPress press);
    void KeepPushes();
    void SetIgnored(GamepadButton button);
    void HearAgain() { SetIgnored({}); }

    const Layout& layout;
    std::array<Stick, 4> sticks; // by GamepadAxis
    std::array<Trigger, 2> triggers;
    GamepadButton handled{}; // the last one that was pressed or let go in this poll
    Weak<IGamepadElementOwner> opened; // by the button that was handled last
    SimpleTimer untilSeen; // a dialog that came by itself
    Weak<IGamepadElementOwner> keptFor;
    std::vector<KeptPress> kept; // in their order
    SimpleTimer untilForgotten; // the kept ones
    bool givesKept = false; // this poll hears no others
    GamepadButton given{}; // to this poll
    GamepadButton released{}; // it was given to the last one
    bool goesBack = false; // the press that was handled when the controls were locked
    GamepadButton ignored{};
    SimpleTimer untilHeard; // the ignored one
};

}
