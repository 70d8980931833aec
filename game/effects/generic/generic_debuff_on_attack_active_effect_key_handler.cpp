/*
 * Applies a configured list of effects to monsters at moments that the subclasses choose. Init
 * reads the definitions and hands them to the collection handler debuffs, AddEffect subscribes to
 * the campaign's events, and the event methods filter and then call ApplyDebuffsToTarget. For
 * attacks the key's data decides whether that happens before the hit or when the attack has ended;
 * for spawning monsters nothing is filtered.
 */
#include "game/effects/generic/generic_debuff_on_attack_active_effect_key_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"

namespace game
{

void GenericDebuffHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    // A repeated Init finds the list filled and doesn't append the same definitions again.
    if (debuffEffectDefs.empty()) {
        const Json effects = JSONReplacer(Data()["debuff_effects"_sym]);
        for (const Ref<EffectDef>& def : EffectDef::GetEffectDefsFromJSONObjectList(effects.Items()))
            if (def)
                debuffEffectDefs.push_back(def);
    }
    // Comes last because the collection handler is given the finished list.
    debuffs.Init(*controller, EffectSource(), hero, debuffEffectDefs);
}

void GenericDebuffHandler::AddEffect()
{
    debuffs.AddEventHandlers();
}

void GenericDebuffHandler::RemoveEffect()
{
    debuffs.RemoveEventHandlers();
    // Clears what the subclasses subscribed in their AddEffect too, so they need no RemoveEffect
    // of their own for it.
    listenForMonsters.Clear();
}

void GenericDebuffHandler::ApplyDebuffsToTarget(Monster& monster, std::int32_t hitCount)
{
    if (!Active())
        return; // ended by an earlier monster's debuff, or called by another ability
    // As an action each call makes new effects, whatever hitCount is. They aren't handed to
    // debuffs, so UnapplyDebuffsOnTarget knows nothing of them.
    if (SafeRead::Bool(Data(), "effect_is_action"_sym)) {
        for (const Ref<EffectDef>& def : debuffEffectDefs)
            New<Effect>(controller, hero, def, &monster)->CheckRequirementsAndApply();
    } else if (monster.IsAlive() && !monster.Transitioning())
        debuffs.AddEffectsToTarget(monster, hitCount, Bind<&GenericDebuffHandler::AlreadyApplied>(this));
}

void GenericDebuffHandler::UnapplyDebuffsOnTarget(Monster& monster)
{
    debuffs.RemoveEffectsFromTarget(monster);
}

void GenericDebuffHandler::AlreadyApplied(Effect& debuff, std::int32_t hitCount)
{
    // A debuff that doesn't stack is left alone entirely; its time isn't reset either.
    if (!debuff.Def().StacksOnReApply)
        return;
    // Copied because a hit on the stacks may change the effect's list of handlers while the loop
    // runs.
    for (const Ref<EffectKeyHandler>& key : std::vector(debuff.EffectKeyHandlers()))
        if (EffectStacks* const stacks = key->Stacks()) {
            stacks->TriggerHit(hitCount);
            if (SafeRead::Bool(Data(), "reset_time_on_reapply"_sym))
                key->UpdateEffectKeyTimer();
        }
}

// --- On attacks

void GenericDebuffOnAttackActiveEffectKeyHandler::AddEffect()
{
    listenForMonsters(campaignEvents->PreAttemptingMonsterHit,
        Bind<&GenericDebuffOnAttackActiveEffectKeyHandler::CampaignEvents_PreAttemptingMonsterHit>(this));
    listenForMonsters(campaignEvents->HeroAttackEnded,
        Bind<&GenericDebuffOnAttackActiveEffectKeyHandler::CampaignEvents_HeroAttackEnded>(this));
    // Asynchronous attacks report their end by an event of their own; both ends are treated alike.
    listenForMonsters(campaignEvents->HeroAsyncAttackEnded,
        Bind<&GenericDebuffOnAttackActiveEffectKeyHandler::CampaignEvents_HeroAttackEnded>(this));
    GenericDebuffHandler::AddEffect();
}

bool GenericDebuffOnAttackActiveEffectKeyHandler::Debuffs(const HeroAttackInstance& attack, bool beforeDamage) const
{
    const AttackDef* const def = attack.GetAttackDef();
    // Each caller passes the moment it stands for, and only the one equal to the flag goes on.
    // With the flag set, the pre-hit event debuffs and the end of the attack does nothing, so one
    // attack never debuffs at both moments.
    return def && SafeRead::Bool(Data(), "debuff_before_damage"_sym) == beforeDamage
        && SafeRead::Lists(Data(), "debuffing_attack_ids"_sym, def->ID);
}

bool GenericDebuffOnAttackActiveEffectKeyHandler::Debuffs(HitType hit) const
{
    return hit == HitType::Direct || !SafeRead::Bool(Data(), "debuff_default_targets_only"_sym);
}

void GenericDebuffOnAttackActiveEffectKeyHandler::CampaignEvents_PreAttemptingMonsterHit(
    ActiveCampaignData&, Hero&, Monster& monster, HeroAttackInstance& attack, Quad&, HitType hit)
{
    if (Debuffs(hit) && Debuffs(attack, true))
        ApplyDebuffsToTarget(monster, 1);
}

void GenericDebuffOnAttackActiveEffectKeyHandler::CampaignEvents_HeroAttackEnded(
    ActiveCampaignData&, Hero&, HeroAttackInstance& attack)
{
    if (!Debuffs(attack, false))
        return;
    // A target may have no monster any more by the time the attack ends; it is skipped.
    for (const auto& [target, hit] : attack.HitMonsters())
        if (Monster* const monster = target->GetMonster(); monster && Debuffs(hit))
            ApplyDebuffsToTarget(*monster, 1);
}

// --- On monsters that spawn

void GenericDebuffOnSpawnActiveEffectKeyHandler::AddEffect()
{
    listenForMonsters(campaignEvents->MonsterSpawned,
        Bind<&GenericDebuffOnSpawnActiveEffectKeyHandler::CampaignEvents_MonsterSpawned>(this));
    GenericDebuffHandler::AddEffect();
}

void GenericDebuffOnSpawnActiveEffectKeyHandler::CampaignEvents_MonsterSpawned(ActiveCampaignData&, Monster& monster)
{
    ApplyDebuffsToTarget(monster, 1);
}

}
