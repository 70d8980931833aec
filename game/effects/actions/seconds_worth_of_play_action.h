#pragma once

#include "game/effects/actions/game_action.h"

namespace game
{

// Gives what the party would earn in that time.
class SecondsWorthOfPlayAction : public GameAction
{
public:
    // Experience and cooldowns are left to listeners of OnSecondsWorthOfPlay.
    explicit SecondsWorthOfPlayAction(
        std::int32_t seconds, bool gold = true, bool xp = true, bool cooldown = true, bool eventTokens = true);
    bool Execute(OstvarsGameController&, bool) override;

private:
    const std::int32_t seconds;
    const bool gold;
    const bool eventTokens;
};

}
