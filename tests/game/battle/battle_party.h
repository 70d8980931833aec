#pragma once

#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "tests/game/battle/battle_world.h"

// A world with a party that fights. What happens to it is written into the log.
//
//     TEST_F(BattleParty, StrikesTheNearest)
//     {
//         Begin({.heroes = {{.id = 1001, .level = 5}}});
//         Run(60);
//         ExpectLog();
//     }
class BattleParty : public BattleWorld
{
protected:
    // Gives the hero an effect of his own until UnApplyDestroy. It is a text as in definitions, or a dictionary.
    base::Ref<game::Effect> Apply(game::Hero&, const base::Json& effect);
    base::Ref<game::Effect> Apply(game::Hero&, game::EffectDef&);
};
