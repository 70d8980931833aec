/*
 * Sets the stacks of the spirit key to the party's saved number of bosses beaten while he was
 * alive.
 */
#include "game/effects/heroes/murrabu/murrabu_a_life_well_lived_handler.h"

#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

void MurrabuALifeWellLivedHandler::AddEffect()
{
    // Comes before the base call, which may apply the key at once.
    CountBosses();
    MurrabuSpiritAbility::AddEffect();
}

void MurrabuALifeWellLivedHandler::CountBosses()
{
    if (SpiritKey() && SpiritKey()->Stacks())
        SpiritKey()->Stacks()->SetStackCount(StatHandlerInstanced().MurrabuBossLevelsCompleteWhileAlive);
}

}
