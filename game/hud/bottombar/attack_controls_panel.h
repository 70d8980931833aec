#pragma once

#include "game/battle/forward.h"
#include "game/hud/bottombar/battle_gamepad.h"
#include "game/hud/bottombar/console_hints.h"
#include "game/names.h"

namespace game
{

// The gamepad's buttons while the player attacks, on consoles. Nothing in the game makes one yet.
class AttackControlsPanel : public ConsoleHints
{
public:
    explicit AttackControlsPanel(OstvarsGameController* controller);
    void Init(std::int32_t levelUpAmount); // of clicks

private:
    void ShowHints();

    OstvarsGameController* controller;
    BattleGamepad gamepad;
    std::vector<engine::ConsoleButtonData> hints;
    bool affordable = false;
};

}
