#pragma once

#include "game/effects/actions/game_action.h"
#include "game/names.h"

namespace game
{

class SecondsWorthOfPlayAction : public GameAction
{
public:
    bool Execute(OstvarsGameController&, bool) override;
    explicit SecondsWorthOfPlayAction(
        std::int32_t seconds, bool gold = true, bool xp = true, bool cooldown = true, bool eventTokens = true);
};

}
