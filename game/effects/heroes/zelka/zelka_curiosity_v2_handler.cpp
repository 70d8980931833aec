/*
 * Gives the hero one buff when the effect begins, and tries to lay a debuff on each monster that
 * spawns while it listens. Both effects are looked up by ids in the effect's data. The set of
 * weakened monsters joins the two halves: a monster enters it once its debuff has begun, and an
 * event fires when it leaves by death or deactivation.
 */
#include "game/effects/heroes/zelka/zelka_curiosity_v2_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/user/account/user_event_dispatcher.h"

namespace game
{

namespace
{

EffectDef* DefOf(const Json& data, Symbol id)
{
    return OstvarsGameDataSet::Instance().GetEffectDefByID(SafeRead::Int(data, id));
}

}

void ZelkaCuriosityV2Handler::AddEffect()
{
    using H = ZelkaCuriosityV2Handler;
    weakened.Clear();
    if (!hero)
        return;
    listen(campaignEvents->MonsterSpawned, Bind<&H::MonsterSpawned>(this));
    listen(campaignEvents->MonsterKilled, Bind<&H::MonsterLeaves>(this));
    listen(campaignEvents->MonsterDeactivated, Bind<&H::MonsterLeaves>(this));
    Begin(DefOf(Data(), "buff_effect_id"_sym), *hero, {.Owner = hero, .Source = hero});
}

void ZelkaCuriosityV2Handler::MonsterSpawned(ActiveCampaignData&, Monster& monster)
{
    if (Begin(DefOf(Data(), "debuff_effect_id"_sym), monster))
        weakened.Add(&monster);
}

void ZelkaCuriosityV2Handler::MonsterLeaves(ActiveCampaignData&, Monster& monster)
{
    // Death and deactivation both lead here. A monster that raises both counts once, because the
    // first call takes it out of the set.
    if (weakened.Remove(&monster))
        UserEvents().FireSimpleEvent(*gameInstance, "MonstersKilledWithZelkaCuriosity"_sym);
}

}
