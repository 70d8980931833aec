/*
 * Watches monsters spawn, die and leave, and keeps one flag that tells whether a provider is
 * present. When the first provider comes, the receivers already there get their effects, and later
 * receivers get them as they spawn. When the last provider goes, the effects of all active
 * monsters end. Lasting effects are kept by monster in two maps, one for the general effects and
 * one for those gained by hitting a hero, so that they can be taken back. Instant effects on hit
 * or death are not kept and remove themselves when finished.
 */
#include "game/rules/active/monster_group_provides_effects_for_monster_group.h"

#include "engine/core/util/utils_collections.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

namespace
{

std::vector<Ref<EffectDef>> ReadEffects(const Json& list)
{
    std::vector<Ref<EffectDef>> effects = EffectDef::GetEffectDefsFromJSONObjectList(list.Items());
    // Entries without a definition are dropped here, because the effect lists are dereferenced
    // later without a check.
    std::erase(effects, nullptr);
    return effects;
}

bool IsInstant(const Effect& effect)
{
    return effect.BaseEffectKey().Def().IsInstantAction;
}

}

MonsterGroupProvidesEffectsForMonsterGroup::MonsterGroupProvidesEffectsForMonsterGroup(const Json& details)
    : effects(ReadEffects(details["effects"_sym])),
      effectsOnHit(ReadEffects(details["effects_on_hit"_sym])),
      effectsOnDeath(ReadEffects(details["effects_on_death"_sym]))
{
    // The key is tested because a missing list and an empty one differ: without a list each id
    // passes, with an empty list none does.
    if (details.Has("from_monster_ids"_sym))
        providers.IDs = SafeRead::ListInt(details, "from_monster_ids"_sym);
    providers.NotIDs = SafeRead::ListInt(details, "not_from_monster_ids"_sym);
    providers.Tags = SafeRead::GetString(details, "from_monster_tag"_sym);
    if (details.Has("to_monster_ids"_sym))
        receivers.IDs = SafeRead::ListInt(details, "to_monster_ids"_sym);
    receivers.NotIDs = SafeRead::ListInt(details, "not_to_monster_ids"_sym);
    receivers.Tags = SafeRead::GetString(details, "to_monster_tag"_sym);
    receivers.NotTags = SafeRead::GetString(details, "not_to_monster_tag"_sym);
}

bool MonsterGroupProvidesEffectsForMonsterGroup::Group::Has(const Monster& monster) const
{
    // All four tests must pass, and exclusion wins: with IDs 5 and 6 and NotIDs 6, only monster 5
    // belongs to the group.
    const MonsterDef& def = monster.Def();
    return (!IDs || engine::Utils::Contains(*IDs, def.ID)) && !engine::Utils::Contains(NotIDs, def.ID)
        && (Tags.empty() || def.ParseTagExpression(Tags)) && (NotTags.empty() || !def.ParseTagExpression(NotTags));
}

void MonsterGroupProvidesEffectsForMonsterGroup::ApplyEffects(OstvarsGameController& party)
{
    using This = MonsterGroupProvidesEffectsForMonsterGroup;
    controller = &party;
    ActiveCampaignEventDispatcher& events = party.ActiveCampaign().EventDispatcher();
    listen(events.MonsterSpawned, Bind<&This::MonsterSpawned>(this));
    listen(events.AreaChanged, Bind<&This::AreaChanged>(this));
    listen(events.MonsterDeactivated, Bind<&This::MonsterRemoved>(this));
    listen(events.MonsterKilled, Bind<&This::MonsterKilled>(this));
    listen(events.HeroAttacked, Bind<&This::HeroAttacked>(this));
}

void MonsterGroupProvidesEffectsForMonsterGroup::RemoveEffects()
{
    listen.Clear();
    EndAll();
}

void MonsterGroupProvidesEffectsForMonsterGroup::EndAll()
{
    providerIsThere = false;
    // Each map is swapped for an empty one before its effects are destroyed, so a handler called
    // meanwhile cannot change the map being walked.
    for (auto* const all : {&applied, &appliedOnHit})
        for (const auto& [monster, ended] : std::exchange(*all, {}))
            for (const Ref<Effect>& effect : ended)
                effect->UnApplyDestroy();
}

// --- Monsters come and go

// The new area's static monsters have spawned before it is announced.
void MonsterGroupProvidesEffectsForMonsterGroup::AreaChanged(ActiveCampaignData& campaign)
{
    EndAll();
    const ActiveMonstersLoop loop(controller->GetArea());
    // Monsters already present are treated as if they had just spawned. Their order does not
    // matter: the first provider found also serves the receivers passed before it, and AddEffects
    // skips those that have their effects already.
    for (Monster* monster : controller->GetArea().ActiveMonsters())
        if (!monster->Transitioning())
            MonsterSpawned(campaign, *monster);
}

void MonsterGroupProvidesEffectsForMonsterGroup::MonsterSpawned(ActiveCampaignData&, Monster& spawned)
{
    // With a provider present, only the new monster can lack effects, so the others need no look.
    if (providerIsThere) {
        if (receivers.Has(spawned))
            AddEffects(spawned);
        return;
    }
    if (!providers.Has(spawned))
        return;
    providerIsThere = true;
    const ActiveMonstersLoop loop(controller->GetArea());
    // If the provider is an active monster and also a receiver, it gets its own effects in this
    // loop.
    for (Monster* monster : controller->GetArea().ActiveMonsters())
        if (receivers.Has(*monster))
            AddEffects(*monster);
}

void MonsterGroupProvidesEffectsForMonsterGroup::MonsterRemoved(ActiveCampaignData&, Monster& removed)
{
    if (!providerIsThere)
        return;
    const ActiveMonstersLoop loop(controller->GetArea());
    const auto& monsters = controller->GetArea().ActiveMonsters();
    // The removed monster may still be in the list of active ones, so it must not count as a
    // remaining provider.
    const auto provides = [&](const Monster* monster) { return monster != &removed && providers.Has(*monster); };
    if (providers.Has(removed) && std::ranges::none_of(monsters, provides)) {
        providerIsThere = false;
        for (Monster* monster : monsters)
            RemoveEffectsOf(*monster);
    }
    // Needed even after the loop above, as the removed monster may no longer be among the active
    // ones. A second call for the same monster finds no entries and does nothing.
    RemoveEffectsOf(removed);
}

void MonsterGroupProvidesEffectsForMonsterGroup::MonsterKilled(ActiveCampaignData& campaign, Monster& killed)
{
    // This comes first, so the death of the last provider clears the flag and causes no death
    // effects, not even its own if it is also a receiver.
    MonsterRemoved(campaign, killed);
    if (!providerIsThere || !receivers.Has(killed))
        return;
    // Only instant effects are applied. A lasting one would stay on a dead monster with no map
    // entry through which to end it.
    for (const Ref<EffectDef>& def : effectsOnDeath)
        if (const Ref<Effect> effect = MakeEffect(killed, *def); IsInstant(*effect)) {
            effect->RemoveOnFinish();
            effect->CheckRequirementsAndApply();
        }
}

void MonsterGroupProvidesEffectsForMonsterGroup::HeroAttacked(ActiveCampaignData&, Hero&, Monster& attacker)
{
    if (providerIsThere && receivers.Has(attacker))
        AddEffectsOnHit(attacker);
}

// --- Effects

Ref<Effect> MonsterGroupProvidesEffectsForMonsterGroup::MakeEffect(Monster& monster, EffectDef& def) const
{
    return New<Effect>(controller, &controller->ActiveCampaign(), &def, &monster);
}

void MonsterGroupProvidesEffectsForMonsterGroup::AddEffects(Monster& monster)
{
    // The same monster can arrive here by its spawn and by an area change; the entry in the map
    // keeps it from getting the effects twice.
    if (effects.empty() || applied.Contains(Weak<Monster>(&monster)))
        return;
    Effects& own = applied[&monster];
    for (const Ref<EffectDef>& def : effects)
        own.push_back(MakeEffect(monster, *def));
    // Walks a copy, because own refers into the map, and applying an effect could lead to the
    // removal of that entry.
    for (const Ref<Effect>& effect : Effects(own))
        effect->CheckRequirementsAndApply();
}

// Instant effects happen at each hit until there is a lasting one.
void MonsterGroupProvidesEffectsForMonsterGroup::AddEffectsOnHit(Monster& monster)
{
    // Tested once per hit, not per effect. With one instant and one lasting effect in the list,
    // the first hit applies both and the next hits neither, until the monster's entry is removed.
    if (appliedOnHit.Contains(Weak<Monster>(&monster)))
        return;
    for (const Ref<EffectDef>& def : effectsOnHit) {
        const Ref<Effect> effect = MakeEffect(monster, *def);
        if (IsInstant(*effect))
            effect->RemoveOnFinish();
        else
            appliedOnHit[&monster].push_back(effect);
        effect->CheckRequirementsAndApply();
    }
}

void MonsterGroupProvidesEffectsForMonsterGroup::RemoveEffectsOf(Monster& monster)
{
    for (auto* const all : {&applied, &appliedOnHit}) {
        // The effects are copied and the entry removed before any is destroyed, so a nested call
        // for this monster finds nothing left to end.
        const Effects ended = all->Get(Weak<Monster>(&monster));
        all->Remove(Weak<Monster>(&monster));
        for (const Ref<Effect>& effect : ended)
            effect->UnApplyDestroy();
    }
}

}
