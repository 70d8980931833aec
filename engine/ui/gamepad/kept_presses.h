#pragma once

#include "engine/core/simple_timer.h"
#include "engine/names.h"
#include "engine/ui/forward.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"

namespace engine
{

enum class GamepadButton : std::int32_t;

// Keeps what the player presses while a dialog moves, when nobody polls the gamepad. The owner that has the gamepad
// afterwards gets one press in each poll. As long as there are some, polls hear nothing else, and new presses wait
// behind them. What hasn't been given after a second is forgotten.
//
// GamepadInput owns it, and adds what it reads from the gamepad.
class KeptPresses : public base::Object
{
public:
    struct Press {
        GamepadButton button{}; // None: a stick was pushed
        GamepadAxis axis{};
        Vector2 push;
    };

    // --- Which buttons are kept. All, if the player knows the next owner because he has opened it or goes back to it.
    // Otherwise he can't know what he would buy there, so only harmless ones are.

    void Opens(IGamepadElementOwner& dialog, bool byPlayer);
    bool GoesBack = false; // the player has closed something with B

    // --- While a dialog moves

    void WaitFor(IGamepadElementOwner* next); // forgets the presses that are kept for another owner
    void Add(const Press& press);
    void Forget() { presses.clear(); }

    // --- In a poll: Begin, Add for each new press, GiveNext; and End after it

    bool Begin(IGamepadElementOwner* active); // false if there is nothing to give
    Press GiveNext(); // empty in the poll in which the last button is let go
    void End();
    bool IsGiving() const { return given.has_value(); }
    bool IsDown(GamepadButton button) const { return given == button; }
    bool IsUp(GamepadButton button) const { return released == button; }
    bool Contains(GamepadButton button) const; // its press hasn't been given yet

private:
    void SetOwner(IGamepadElementOwner* to);
    bool IsKept(GamepadButton button) const;

    Weak<IGamepadElementOwner> opened; // by the player
    SimpleTimer untilSeen; // a dialog that opened by itself
    Weak<IGamepadElementOwner> owner; // gets the presses
    std::vector<Press> presses; // in their order
    SimpleTimer untilForgotten;
    std::optional<GamepadButton> given; // to this poll
    GamepadButton released{}; // in this poll, after it was given to the last one
};

}
