/*
 * Runs the inherited start of the ultimate first, then begins effect 332 on the hero, who is also
 * its source.
 */
#include "game/effects/heroes/marveth/marveth_ultimate_handler.h"

#include "game/battle/heroes/hero.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"

namespace game
{

void MarvethUltimateHandler::AddEffect()
{
    constexpr std::int32_t strength = 332;
    UltimateFormHandler::AddEffect();
    ActiveEffectKeyHandler::Begin(OstvarsGameDataSet::Instance().GetEffectDefByID(strength), *hero, {.Source = hero});
}

}
