/*
 * On each kill the specters near the dead monster are told to spread hexes, as many as the key's
 * amount without its fraction. The choice of monsters and the limits are left to SpreadHexes.
 */
#include "game/effects/heroes/brathe/brathe_master_of_hexes_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/monsters/monster.h"
#include "game/effects/heroes/brathe/brathe_accursed_specter_handler.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void BratheMasterOfHexesHandler::AddEffect()
{
    listen(campaignEvents->MonsterKilledPreDeactivate, Bind<&BratheMasterOfHexesHandler::MonsterKilled>(this));
}

void BratheMasterOfHexesHandler::MonsterKilled(ActiveCampaignData&, Monster& monster)
{
    // Without the specter ability a kill does nothing.
    if (auto* const specters = GetHandler<BratheAccursedSpecterHandler>(hero))
        specters->SpreadHexes(monster, static_cast<std::int32_t>(effectKey->GetDefaultComputedAmount()));
}

}
