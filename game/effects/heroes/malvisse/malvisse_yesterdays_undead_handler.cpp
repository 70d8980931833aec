/*
 * Lets the base class treat a spawned monster only if its definition matches the tag filter and a
 * roll against the key's amount succeeds, and then announces it as an additional spawn.
 */
#include "game/effects/heroes/malvisse/malvisse_yesterdays_undead_handler.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/battle/monster_def.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void MalvisseYesterdaysUndeadHandler::CampaignEvents_MonsterSpawned(ActiveCampaignData& campaign, Monster& monster)
{
    // With an amount of 25, a roll of 0.1 goes on and one of 0.3 ends here.
    if (!monster.Def().ParseTagExpression(SafeRead::GetString(Data(), "filter_targets_by_tags"_sym))
        || engine::Utils::RandomDouble() > static_cast<double>(effectKey->GetDefaultComputedAmount()) / 100)
        return;
    GenericDebuffOnSpawnActiveEffectKeyHandler::CampaignEvents_MonsterSpawned(campaign, monster);
    campaignEvents->FireAdditionalMonsterSpawned(EffectSource());
}

}
