#pragma once

#include "engine/ui/gamepad/gamepad_manager.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// Tells whether the gamepad plays the battle now: no dialog has it, and no wheel is open. A field of button hints.
// Nothing in the game makes one yet.
class BattleGamepad : public base::Object
{
public:
    explicit BattleGamepad(OstvarsGameController* controller);
    bool Active() const { return hasFocus && !wheelShown; }
    Callback<void()> OnChanged;

private:
    void FocusChanged(engine::IGamepadElementOwner* owner);
    void WheelShown(bool shown);

    OstvarsGameController* controller;
    bool hasFocus = true;
    bool wheelShown = false;
};

}
