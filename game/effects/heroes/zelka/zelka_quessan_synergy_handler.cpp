/*
 * Adds a stack for each slowing or stunning key that a watched monster receives, and for each stun
 * event that is not an end. Keys are heard on the monster's own collection, so the handler joins
 * it at the spawn and leaves it when the monster dies, is deactivated or the effect ends. The set
 * watched keeps joining and leaving in pairs.
 */
#include "game/effects/heroes/zelka/zelka_quessan_synergy_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/campaign_event_types.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

void ZelkaQuessanSynergyHandler::AddEffect()
{
    using H = ZelkaQuessanSynergyHandler;
    QuessanSynergyHandler::AddEffect();
    listen(campaignEvents->MonsterSpawned, Bind<&H::MonsterSpawned>(this));
    listen(campaignEvents->MonsterKilled, Bind<&H::MonsterLeaves>(this));
    listen(campaignEvents->MonsterDeactivated, Bind<&H::MonsterLeaves>(this));
    listen(campaignEvents->MonsterStunnedChanged, Bind<&H::Stunned>(this));
}

void ZelkaQuessanSynergyHandler::RemoveEffect()
{
    // KeyAdded was not bound through listen, so it is taken off by hand. Monsters that no longer
    // exist are skipped.
    for (const Weak<Monster>& monster : std::exchange(watched, {}))
        if (monster)
            monster->EffectKeys().EffectKeyAdded.Remove(Bind<&ZelkaQuessanSynergyHandler::KeyAdded>(this));
}

void ZelkaQuessanSynergyHandler::MonsterSpawned(ActiveCampaignData&, Monster& monster)
{
    // A monster already in the set is not joined again, so one key does not count twice.
    if (watched.Add(&monster))
        monster.EffectKeys().EffectKeyAdded.Add(Bind<&ZelkaQuessanSynergyHandler::KeyAdded>(this));
}

void ZelkaQuessanSynergyHandler::MonsterLeaves(ActiveCampaignData&, Monster& monster)
{
    if (watched.Remove(&monster))
        monster.EffectKeys().EffectKeyAdded.Remove(Bind<&ZelkaQuessanSynergyHandler::KeyAdded>(this));
}

void ZelkaQuessanSynergyHandler::KeyAdded(EffectKeyCollection&, EffectKey& key)
{
    // A speed key can also hasten, so it counts only when its effect is marked Negative.
    const bool slows = EffectKeyCollection::EffectInChain(key.Key(), "monster_speed_mod"_sym)
        && key.ParentEffectKeyHandler().Def().Negative;
    if (slows || EffectKeyCollection::EffectInChain(key.Key(), "monster_stun"_sym))
        AddStacks(1);
}

void ZelkaQuessanSynergyHandler::Stunned(ActiveCampaignData&, Monster&, IEffectSource*, MonsterStunState state)
{
    if (state != MonsterStunState::Finished)
        AddStacks(1);
}

}
