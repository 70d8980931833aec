#pragma once

#include "game/battle/forward.h"
#include "game/hud/bottombar/battle_gamepad.h"
#include "game/hud/bottombar/console_hints.h"
#include "game/names.h"

namespace game
{

// What the gamepad does while the player attacks. On consoles. Nothing in the game makes one yet.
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
