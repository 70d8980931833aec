/*
 * Carries one attack's hit on a monster from queued damage through the miss roll, crit, increases,
 * stun and bonus damage. DamageMonsterTarget is the way in: it records how the monster stands,
 * rolls for a miss and passes the rest to Strike, which works out the amount, deals it and lets
 * AfterStrike and RecordHit deal with the outcome. One Hit on the stack travels by reference
 * through these steps, while what concerns the whole attack, such as hit, killed and stunned
 * monsters, stays in members. The order matters: facts from before the blow must be read before
 * effects or damage change them.
 */
#include "base/log.h"
#include "base/random.h"
#include "base/scoped.h"
#include "engine/core/simple_timer.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/campaign_event_types.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/crit_instance.h"
#include "game/battle/heroes/effect_template.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_hit.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/damage_over_time.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/gharvo/gharvo_lizardfolk_tactics_handler.h"
#include "game/effects/heroes/ysvel/ysvel_storm_aura_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/visuals/effects/pop_text.h"
#include "game/visuals/projectiles/projectile.h"

namespace game
{

// How an attack strikes a monster.

namespace
{

// Both are IDs: ApplyCritEffects puts the first on the projectile of a crit, and IncreaseDamage
// asks for the handler of the second.
constexpr std::int32_t critImpactGraphic = 2872, gharvoTacticsUpgrade = 2323;
constexpr float bonusDelay = 0.5f; // seconds

// The keys of IncreaseDamage and IncreaseDamageByTarget.
bool HasIncreaseKeys(const EffectKeyCollection& keys)
{
    // Built once, on the first call. A key missing here has no effect on a hero who has none of
    // the others, because both callers return early. That includes keys that feed the
    // basic_damage_increases chain.
    static const EffectKeyApplicationGroup names(EffectKeyCombineMode::NotUsed, EffectKeyCombineMode::NotUsed, {},
        {"increase_damage_from_attacks", "increase_damage_per_target_tagged_mult",
            "increase_damage_when_monster_stunned", "increase_damage_when_monster_stunned_or_slowed",
            "increase_armored_damage", "increase_damage_against_gharvo_marked", "single_target_damage_buff",
            "increase_damage_against_monster_tag", "damage_buff_on_upgrade_tag_targets",
            "increase_damage_against_monster"});
    return keys.MayHaveAny(names);
}

// The keys of DealBonusDamage. Most heroes have none of them, and each hit asks for all.
bool HasBonusDamageKeys(const EffectKeyCollection& keys)
{
    static const EffectKeyApplicationGroup names(EffectKeyCombineMode::NotUsed, EffectKeyCombineMode::NotUsed, {},
        {"bonus_damage_range", "bonus_damage_every", "next_attack_bonus_damage", "bonus_damage_when_monster_damaged",
            "bonus_damage_when_monster_stunned", "bonus_damage_when_monster_has_tag", "bonus_damage_when_monster_dot",
            "bonus_armored_damage", "bonus_damage_when_monster_attacking",
            "bonus_damage_monster_percent_from_party_range"});
    return keys.MayHaveAny(names);
}

Quad PartOf(const EffectKey& key) // 50 % is 0.5
{
    return key.GetDefaultComputedAmount() / 100;
}

// Returns the extra damage alone, not the sum with the damage passed in. An unknown or missing
// type gives 0.
Quad BonusDamageFrom(OstvarsGameController* controller, Hero* hero, Quad damage, const Json& data)
{
    if (!controller || !hero)
        return 0;
    const Symbol type = SafeRead::GetSymbol(data, "type"_sym);
    const EffectKeyQueryParams& query = controller->ControllerQueryParams();
    if (type == "ysvel_electrified"_sym) {
        std::int32_t electrified = 0;
        // Adds up the enemies of the active storm handlers. If there is none, the count stays 0
        // and so does the bonus.
        for (EffectKey* key :
            hero->EffectKeys().GetEffectsByKey("ysvel_storm_aura"_sym, ParentMode::DontIncludeParents))
            if (const auto* storm = key->GetActiveEffectKeyHandler<YsvelStormAuraHandler>(); storm && storm->Active())
                electrified += storm->GetNumElectrifiedEnemies();
        // The amount from the data is a factor, not a percentage: 100 damage, 3 electrified
        // enemies and an amount of 0.5 give 150 before the ult bonus changes that 0.5.
        return damage * electrified
            * hero->EffectKeys().GetEffectKeyValue("buff_ysvel_ult_bonus_dmg"_sym, "amount"_sym,
                SafeRead::Quad(data, "amount"_sym), EffectKeyCombineMode::Multiplicative, query);
    }
    if (type == "stack_func"_sym) {
        const StackFunction count
            = EffectKeyCollection::GetStackFunctionByName(SafeRead::GetSymbol(data, "stack_func"_sym));
        // Without mult_damage the bonus doesn't depend on the damage: a mult of 0.2 at 5 stacks
        // gives 1, but with mult_damage and 100 damage it gives 100.
        return (SafeRead::Bool(data, "mult_damage"_sym) ? damage : 1) * SafeRead::Quad(data, "mult"_sym)
            * count(nullptr, query, hero, 0, &controller->ActiveCampaign());
    }
    return 0;
}

const Json& AnimationData(const AttackDef& attack, Symbol key)
{
    // Static because the function returns a reference, which would dangle if it led to a local.
    static const Json none;
    return attack.AnimationInfo() ? attack.AnimationInfo()->AllData[key] : none;
}

}

Quad HeroAttackInstance::GetBonusDamage(
    OstvarsGameController* controller, Hero* hero, AttackDef& attack, Quad damage, const Json* data)
{
    // Data from the caller replaces the attack's own bonus_damage_from entry; the two are not
    // added together.
    return BonusDamageFrom(controller, hero, damage, data ? *data : AnimationData(attack, "bonus_damage_from"_sym));
}

Quad HeroAttackInstance::GetMonsterBonusDamage(
    OstvarsGameController& controller, Hero& hero, Monster& monster, AttackDef& attack, Quad damage)
{
    const Json& data = AnimationData(attack, "monster_bonus_damage"_sym);
    const std::string tags = SafeRead::GetString(data, "monster_tag"_sym);
    // Without a monster_tag the bonus counts against every monster; with one, the monster's
    // definition has to match the expression.
    return tags.empty() || monster.Def().ParseTagExpression(tags) ? BonusDamageFrom(&controller, &hero, damage, data)
                                                                  : 0;
}

// --- Damage on its way

Ref<QueuedDamageToken> HeroAttackInstance::QueueDamage(
    TargetInfo& info, Quad amount, std::int32_t numUniqueHits, game::Target* from, std::optional<double> seconds)
{
    // DamageMonsterTarget applies the same modifier when the hit lands, so both amounts agree on
    // it. The multiplier by distance is not part of the queued amount.
    return QueueDamage(info.Target, amount * info.DamageModifier, numUniqueHits, from, seconds);
}

Ref<QueuedDamageToken> HeroAttackInstance::QueueDamage(
    MonsterTarget* target, Quad amount, std::int32_t numUniqueHits, game::Target* from, std::optional<double> seconds)
{
    if (!target || !attackDef)
        return nullptr;
    const AttackAnimationInfo* animation = attackDef->AnimationInfo();
    // Queues just the part that lands at once, by the same split as in Strike: of 100 damage with
    // a share of 0.4, 60 are queued. Additional damage over time takes nothing away from the blow.
    if (animation && animation->DoT && !animation->DoT->DamageIsAdditional)
        amount *= 1 - animation->DoT->PercentOfAttackDamage;
    // Callers must expect null, for instance when the damage over time takes the whole amount and
    // 0 is left.
    return amount > 0 ? target->QueueDamage(amount, numUniqueHits, from, seconds, attackDef) : nullptr;
}

// --- The hit

void HeroAttackInstance::ShowMonsterHit(TargetInfo* info, std::int32_t numUniqueHits)
{
    // An empty amount makes this a hit for show: it skips the miss roll, the crit and the
    // increases, and reaches the target with 0 damage.
    if (info)
        DamageMonsterTarget(info->Target, {}, numUniqueHits);
}

DamageResult HeroAttackInstance::DamageMonsterTarget(
    TargetInfo* info, std::optional<Quad> amount, std::int32_t numUniqueHits, Projectile* shot)
{
    if (!info || !info->Target || !controller.Inited())
        return {.NumUniqueHits = numUniqueHits};
    // An empty amount stays empty instead of becoming 0, because later steps take the presence of
    // an amount as the mark of a damaging hit.
    if (amount) {
        *amount *= info->DamageModifier;
        // Scales from no change at the edge of the area to the full multiplier at its centre: with
        // a multiplier of 1.5, a closeness of 0.5 gives 1.25. The clamp keeps values outside 0 to
        // 1 from going beyond that.
        if (damageMultByDistance > 1)
            *amount *= 1 + (damageMultByDistance - 1) * std::clamp(info->NormalizedInverseAOEDistance, 0.f, 1.f);
    }
    // The exchange empties the token in the info, so a second hit with the same info can't take
    // the queued damage off the target twice.
    return DamageMonsterTarget(info->Target, amount, numUniqueHits,
        {.DamageToken = std::exchange(info->QueuedDamage, nullptr),
            .Shot = shot,
            .Stun = info->Stun,
            .Hit = info->Hit});
}

DamageResult HeroAttackInstance::DamageMonsterTarget(
    MonsterTarget* target, std::optional<Quad> amount, std::int32_t numUniqueHits, const HitOptions& options)
{
    // A shot may land after its hero has left, when another party fights here already.
    const bool fights = hero && hero->Controller() == &controller && controller.Inited();
    // Buffed before the checks below, so that even an early return reports the buffed number.
    if (fights)
        numUniqueHits = hero->GetBuffedNumUniqueHits(numUniqueHits);
    if (!target || !controller.Inited())
        return {.NumUniqueHits = numUniqueHits};
    // Comes before the check for a fighting hero: the target has to lose its queued damage even
    // when the shot no longer does anything.
    if (options.DamageToken)
        target->UnqueueDamage(options.DamageToken);
    if (!attackDef || !fights)
        return {.NumUniqueHits = numUniqueHits};

    // FinishedUse is the counterpart, so no return may be put between the two.
    KeepInUse(); // whatever its listeners do
    // Hit holds a plain reference to the target, and this keeps it alive should a listener drop it
    // during the hit.
    const Ref<MonsterTarget> held = target;
    // ActsOnMonster reads rollingFor, since a filter function is given the key but not the
    // monster.
    const base::Scoped rolling(rollingFor, target->GetMonster());
    Hit hit{.Target = *target,
        .Amount = amount,
        .UniqueHits = numUniqueHits,
        .Type = options.Hit,
        .Shot = options.Shot,
        .Stun = options.Stun};
    // Has to come before the effects and the blow, which can stun, damage or change the monster.
    TakeSnapshots(hit);
    // A hit without an amount can't miss, and no random number is drawn for it.
    hit.IsMiss = amount && Misses(hit.GetMonster());
    // These effects also run when the hit is a miss, which is already decided here and can be read
    // from the hit.
    if (amount && target->DamageWillHit())
        DoMonsterHitEffects(MonsterHitMode::BeforeDamage, hit);
    if (hit.IsMiss)
        Miss(hit);
    else {
        // Hits that pass a shared crit use one roll between them; any other hit makes its own
        // here.
        std::optional<CritInstance> own;
        Strike(hit, options.Crit ? *options.Crit : own);
    }
    // After a miss there is no result, so the default one carries the unique hits as TakeSnapshots
    // left them. It is copied out before FinishedUse ends the hold on the attack.
    const DamageResult result = hit.Result.value_or(DamageResult{.NumUniqueHits = hit.UniqueHits});
    FinishedUse();
    return result;
}

void HeroAttackInstance::TakeSnapshots(Hit& hit)
{
    // Read before RecordHit notes this hit; otherwise the first hit on a target would look like a
    // repeated one and AttackLanded would not be called.
    hit.WasHitBefore = HasAttackHit(hit.Target);
    Monster* const monster = hit.GetMonster();
    if (!monster) {
        hit.WasDamaged = true;
        return;
    }
    // The cast drops fractions here and again after each key below: 3 hits with two keys of 50 %
    // become 4 and then 6, not 6.75.
    hit.UniqueHits = static_cast<std::int32_t>(monster->EffectKeys().GetEffectKeyValue("unique_hit_multiplier"_sym,
        "amount"_sym, hit.UniqueHits, EffectKeyCombineMode::Multiplicative, controller.ControllerQueryParams()));
    for (EffectKey* key : monster->EffectKeys().GetEffectsByKey(
             "unique_hit_multiplier_from_attacks"_sym, ParentMode::IncludeParents, &controller.ControllerQueryParams()))
        if (SafeRead::Lists(key->Data(), "attack_ids"_sym, attackDef->ID))
            hit.UniqueHits = static_cast<std::int32_t>(hit.UniqueHits * (1 + PartOf(*key)));
    // A monster beyond its first health range counts as damaged even when Health equals MaxHealth.
    hit.WasDamaged = monster->CurrentHealthRangeIndex() > 0 || monster->Health() < monster->MaxHealth();
    hit.WasStunned = monster->Stunned();
    // The blow may move the monster on to another health range, so the later armor steps rely on
    // this value.
    hit.WasArmored = monster->IsAlive() && monster->CurrentHealthRange().HealthType == MonsterHealthType::ArmorBased;
    // Collected before AddDots runs, so that damage over time from this very hit doesn't trigger
    // bonus_damage_when_monster_dot.
    monster->GetDoTAttackSources(hit.DotAttacks);
}

bool HeroAttackInstance::ActsOnMonster(EffectKey& key)
{
    return CheckShouldApplyEffect(key, rollingFor) > 0;
}

// Rolls each source on its own and stops at the first miss, so chances are not summed: two keys of
// 50 % in the chain below miss 75 % of the time.
bool HeroAttackInstance::Misses(Monster* monster)
{
    const auto chance = [](double percent) { return base::SharedRandom().NextDouble() <= percent / 100; };
    EffectKeyCollection& keys = hero->EffectKeys();
    const EffectKeyQueryParams& query = controller.ControllerQueryParams();
    // The attack's own chance is the base that the buffs work on, so buffs do nothing for an
    // attack whose MissChance is 0.
    if (const AttackAnimationInfo* animation = attackDef->AnimationInfo(); animation && animation->MissChance > 0) {
        EffectKeyQueryParams acting = query;
        acting.FilterFunc = Bind<&HeroAttackInstance::Acts>(this);
        if (chance(static_cast<double>(keys.GetEffectKeyValue("buff_chance_attack_miss"_sym, "amount"_sym,
                animation->MissChance, EffectKeyCombineMode::Multiplicative, acting))))
            return true;
    }
    const Symbol chain = attackDef->IsUltimate() ? "ultimate_attack_miss_mod"_sym : "normal_attack_miss_mod"_sym;
    for (EffectKey* key : keys.GetEffectsForOutput(chain, ParentMode::IncludeParents, &query))
        if (chance(static_cast<double>(key->GetDefaultComputedAmount())))
            return true;
    // These keys hold the chance of being hit, so here a failed roll is the miss. Two keys of 80 %
    // let 64 % of the hits through.
    if (monster)
        for (EffectKey* key :
            monster->EffectKeys().GetEffectsByKey("monster_get_hit_chance"_sym, ParentMode::IncludeParents, &query))
            if (!chance(static_cast<double>(key->GetDefaultComputedAmount())))
                return true;
    return false;
}

void HeroAttackInstance::Miss(Hit& hit)
{
    // Set before the check for a monster, so a miss on an empty target counts for the attack too.
    HadAnyMisses = true;
    Monster* const monster = hit.GetMonster();
    if (!monster)
        return;
    controller.ActiveCampaign().EventDispatcher().FireMonsterMissed(*hero, *monster, *this);
    monster->PopMonsterText(PopTextInfo::DefaultMiss());
}

// --- Amount of damage

void HeroAttackInstance::RollCrit(Hit& hit, std::optional<CritInstance>& shared)
{
    // Needs a hit with a monster, which Strike checks first.
    Monster& monster = *hit.GetMonster();
    // Created by the first hit that gets here and then kept by the caller for the hits that share
    // it.
    if (!shared)
        shared = hero->CreateCritInstance(&monster, attackDef->ID);
    // The flag lets a shared crit raise the damage of one hit only. The crit keys further down are
    // rolled for each hit regardless.
    if (!shared->HasBeenAppliedToDamage && shared->CritHitCount > 0) {
        // The count multiplies the whole factor: a CritDamageMultiplier of 1 with 2 crits makes (1
        // + 1) * 2, four times the damage.
        hit.CritMultiplier *= (1 + shared->CritDamageMultiplier) * shared->CritHitCount;
        shared->HasBeenAppliedToDamage = hit.IsCrit = true;
    }
    const auto critBy = [&](EffectKey& key, ChanceBuff buff) {
        // One key can apply several times in a single roll: an amount of 50 % applied twice gives
        // 1.5 * 2 = 3. Factors of different keys multiply with each other.
        const std::int32_t times = CheckShouldApplyEffect(key, &monster, "chance"_sym, buff);
        if (times < 1)
            return;
        hit.IsCrit = true;
        hit.CritMultiplier *= (1 + PartOf(key)) * times;
    };
    const EffectKeyQueryParams& query = controller.ControllerQueryParams();
    for (EffectKey* key :
        hero->EffectKeys().GetEffectsByKey("attack_crit_chance"_sym, ParentMode::IncludeParents, &query)) {
        ChanceBuff buff;
        // Buffs to the chance come from the bonuses of the key's own effect, so they don't reach
        // other crit keys.
        if (const EffectKeyCollection* bonuses = key->ParentEffect().EffectBonuses()) {
            buff.Mult = static_cast<double>(bonuses->GetEffectKeyValue(
                "buff_crit_chance"_sym, "amount"_sym, 1, EffectKeyCombineMode::Multiplicative, query));
            // Uses the state from before the hit, so a stun from the effects before damage doesn't
            // raise the chance.
            if (hit.WasStunned)
                buff.Add = static_cast<double>(bonuses->GetEffectKeyValue(
                    "buff_stunned_monster_crit_chance"_sym, "amount"_sym, 0, EffectKeyCombineMode::Additive, query));
        }
        critBy(*key, buff);
    }
    for (EffectKey* key :
        monster.EffectKeys().GetEffectsByKey("monster_crit_hit_chance"_sym, ParentMode::IncludeParents, &query))
        critBy(*key, {});
}

// New keys also belong into HasIncreaseKeys.
void HeroAttackInstance::IncreaseDamage(Hit& hit)
{
    Monster& monster = *hit.GetMonster();
    EffectKeyCollection& keys = hero->EffectKeys();
    Quad& amount = *hit.Amount;
    // Added before the early return, as it depends on the attack and not on the hero's keys, and
    // before the multipliers, so that they raise it as well.
    amount += GetMonsterBonusDamage(controller, *hero, monster, *attackDef, amount);
    if (!HasIncreaseKeys(keys))
        return;
    const EffectKeyQueryParams& query = controller.ControllerQueryParams();
    EffectKeyQueryParams acting = query;
    acting.FilterFunc = Bind<&HeroAttackInstance::ActsOnMonster>(this);
    amount = keys.GetEffectChainValue("basic_damage_increases"_sym, amount, acting);
    // Each call starts from the amount the last one left, so increases compound: two of 50 % turn
    // 100 into 225.
    const auto increase = [&](Symbol key) {
        amount = keys.GetEffectKeyValue(key, "amount"_sym, amount, EffectKeyCombineMode::Multiplicative, query);
    };
    // Asks for the present state, so a stun from the effects before damage already counts here,
    // unlike in DealBonusDamage. A stunned monster gets this increase and the next.
    if (monster.Stunned())
        increase("increase_damage_when_monster_stunned"_sym);
    if (monster.Stunned() || monster.SlowStacks() > 0)
        increase("increase_damage_when_monster_stunned_or_slowed"_sym);
    if (hit.WasArmored)
        increase("increase_armored_damage"_sym);
    // The handler is looked up only for a hero who has the key; it can be null, and then no
    // monster counts as marked.
    if (const Symbol marked = "increase_damage_against_gharvo_marked"_sym;
        keys.HasEffect(marked, ParentMode::IncludeParents)) {
        const auto* tactics = controller.GameInstance().HeroHandler().GetUpgradeHandler<GharvoLizardfolkTacticsHandler>(
            gharvoTacticsUpgrade);
        if (tactics && tactics->IsMarked(monster))
            increase(marked);
    }
}

// New keys also belong into HasIncreaseKeys.
void HeroAttackInstance::IncreaseDamageByTarget(Hit& hit)
{
    if (!HasIncreaseKeys(hero->EffectKeys()))
        return;
    Monster* const monster = hit.GetMonster();
    const auto multiply = [&](Symbol name, auto suits) {
        // Every suitable key multiplies on its own: two of 50 % give 2.25 times the damage, not 2.
        for (EffectKey* key :
            hero->EffectKeys().GetEffectsByKey(name, ParentMode::IncludeParents, &controller.ControllerQueryParams()))
            if (CheckShouldApplyEffect(*key, monster) > 0 && suits(*key))
                *hit.Amount *= 1 + PartOf(*key);
    };
    // Depends on the number of targets generated, not on the monster, so it comes before the
    // return for targets without one.
    if (targets && targets->TotalGenerated() == 1)
        multiply("single_target_damage_buff"_sym, [](EffectKey&) { return true; });
    if (!monster)
        return;
    // A key without a tag does nothing here, whereas a missing monster_tag in
    // GetMonsterBonusDamage matches every monster.
    multiply("increase_damage_against_monster_tag"_sym, [&](EffectKey& key) {
        return key.Data().Has("tag"_sym)
            && monster->Def().ParseTagExpression(SafeRead::GetString(key.Data(), "tag"_sym));
    });
    // One matching upgrade is enough, and the key counts once however many match. Upgrades without
    // active effects or without a tag filter are passed over.
    multiply("damage_buff_on_upgrade_tag_targets"_sym, [&](EffectKey& key) {
        for (const std::int32_t id : SafeRead::ListInt(key.Data(), "upgrade_ids"_sym)) {
            UpgradeDef* const upgrade = OstvarsGameDataSet::Instance().GetUpgradeDefByID(id);
            if (!upgrade || controller.GameInstance().HeroHandler().GetActiveUpgradeEffects(id).empty())
                continue;
            const std::optional<std::string> tags = upgrade->TryGetAnyTagFilter();
            if (tags && monster->Def().ParseTagExpression(*tags))
                return true;
        }
        return false;
    });
    for (EffectKey* key : hero->EffectKeys().GetEffectsByKey(
             "increase_damage_against_monster"_sym, ParentMode::IncludeParents, &controller.ControllerQueryParams()))
        if (CheckShouldApplyEffect(*key, monster) > 0)
            *hit.Amount *= GetDamageFactorAgainst(*monster, *key);
}

// By the first condition that the key names; one without any always counts.
Quad HeroAttackInstance::GetDamageFactorAgainst(Monster& monster, EffectKey& key)
{
    const Json& data = key.Data();
    const MonsterDef& monsterDef = monster.Def();
    // A factor of 1 leaves the damage as it is, so the caller can multiply without asking whether
    // the condition held.
    const auto when = [&](bool suits) { return suits ? 1 + PartOf(key) : Quad(1); };
    if (SafeRead::Bool(data, "monster_is_favored_foe_of_effect_owner"_sym))
        return when(monster.IsHeroFavoredFoeSource(key.ParentEffect().Owner()));
    if (data.Has("monster_has_name"_sym))
        return when(monsterDef.Name == SafeRead::GetString(data, "monster_has_name"_sym));
    // Either form may match. A missing monster_has_id is an empty optional and equals no ID.
    if (data.Has("monster_has_id"_sym) || data.Has("monster_has_ids"_sym))
        return when(SafeRead::NullableInt(data, "monster_has_id"_sym) == monsterDef.ID
            || SafeRead::Lists(data, "monster_has_ids"_sym, monsterDef.ID));
    if (data.Has("monster_has_tag"_sym))
        return when(monster.Def().ParseTagExpression(SafeRead::GetString(data, "monster_has_tag"_sym)));
    if (!data.Has("monster_has_effect_key"_sym))
        return when(true);
    Quad factor = 1;
    for (EffectKey* other : monster.EffectKeys().GetEffectsByKey(
             SafeRead::GetSymbol(data, "monster_has_effect_key"_sym), ParentMode::IncludeParents)) {
        const EffectKeyHandler& handler = other->ParentEffectKeyHandler();
        // Stacks add up within one effect, while separate effects multiply: a key of 10 % gives
        // 1.3 for an effect with 3 stacks, and 1.43 with a second one that doesn't stack. Without
        // such effects the factor stays 1.
        factor *= 1 + PartOf(key) * (handler.Stacks() ? handler.GetStackCount() : 1);
    }
    return factor;
}

// --- The blow

void HeroAttackInstance::RemoveKeysUntilAttack(Monster& monster)
{
    // Gathered first, because ending an effect changes the collection that the loop walks through.
    // The references keep each effect alive until its turn.
    std::vector<Ref<Effect>> ended;
    for (EffectKey* key :
        monster.EffectKeys().GetEffectsByKey("monster_reduce_damage_until_attack"_sym, ParentMode::DontIncludeParents))
        if (SafeRead::Lists(key->Data(), "attack_ids"_sym, attackDef->ID))
            ended.push_back(&key->ParentEffect());
    for (const Ref<Effect>& effect : ended)
        effect->UnApplyDestroy();
}

void HeroAttackInstance::Strike(Hit& hit, std::optional<CritInstance>& crit)
{
    ActiveCampaignEventDispatcher& events = controller.ActiveCampaign().EventDispatcher();
    // The monster is asked for again at each step below, since listeners and effects may have
    // removed it in the meantime.
    if (hit.Amount && hit.GetMonster())
        events.FirePreAttemptingMonsterHit(*hero, *hit.GetMonster(), *this, *hit.Amount, hit.Type);
    if (hit.Amount && isRegularHeroAttack && hit.GetMonster() && hit.Target.AvailableForEffects())
        RollCrit(hit, crit);
    if (hit.Amount && hit.GetMonster())
        IncreaseDamage(hit);
    PopTextInfo critText;
    critText.GroupingCategory = PopTextCategory::NormalDamage;
    critText.StyleType = PopTextStyle::Crit;
    if (hit.IsCrit) {
        Legacy_HadAnyCrits = true;
        *hit.Amount *= hit.CritMultiplier;
        critMonsters.Add(&hit.Target);
    }
    if (hit.Amount)
        IncreaseDamageByTarget(hit);
    // Done before the damage is dealt, so the effects that end with this attack no longer act on
    // its own blow.
    if (hit.GetMonster())
        RemoveKeysUntilAttack(*hit.GetMonster());
    if (hit.Amount && hit.GetMonster())
        events.FireAttemptingMonsterHit(*hero, *hit.GetMonster(), *this, *hit.Amount);

    // Read after the listeners have run and right before the blow, so that AfterStrike compares
    // the effect of the blow alone.
    if (hit.WasArmored && hit.GetMonster())
        hit.ArmorBefore = hit.GetMonster()->ArmorLeft();
    const Quad amount = hit.Amount.value_or(0);
    const PopTextInfo* const text = hit.IsCrit ? &critText : nullptr;
    DamageOverTimeData* const dot = attackDef->AnimationInfo() ? attackDef->AnimationInfo()->DoT.Get() : nullptr;
    if (!dot)
        hit.Result = hit.Target.Damage(amount, hit.UniqueHits, source, text, true, hit.Shot, &crit);
    else {
        // Of 100 damage with a share of 0.4, 60 strike now and 40 over time. If the damage is
        // additional, all 100 strike now and the 40 come on top.
        const Quad now = amount * (dot->DamageIsAdditional ? 1 : 1 - dot->PercentOfAttackDamage);
        hit.Result = hit.Target.Damage(now, hit.UniqueHits, source, text, true, hit.Shot, nullptr);
        if (hit.Amount && !hit.Result->Killed)
            hit.Target.AddDot(*dot, source, amount * dot->PercentOfAttackDamage);
    }
    if (!hero)
        return; // the blow has ended the attack
    if (hit.Amount && hit.GetMonster())
        events.FireAttemptedMonsterHit(*hero, *hit.GetMonster(), *this, *hit.Result);
    // The running total for this hit. DealBonusDamage adds to it and RecordHit reports it.
    hit.Total = hit.Result->Hit ? hit.Result->InstrumentAmount : 0;
    if (hit.Amount && !hit.Result->Killed)
        AddDots(hit);
    if (hit.Result->Hit && hit.Amount && hit.GetMonster() && hit.Target.AvailableForEffects())
        AfterStrike(hit);
    // The hero is checked again, because the effects and bonus damage in AfterStrike can end the
    // attack as well.
    if (hit.Result->Hit && hero)
        RecordHit(hit);
}

void HeroAttackInstance::AddDots(Hit& hit)
{
    for (EffectKey* key : hero->EffectKeys().GetEffectsByKey(
             "chance_attack_adds_dot"_sym, ParentMode::IncludeParents, &controller.ControllerQueryParams())) {
        // Each key puts its damage over time on a target once per attack. A failed roll isn't
        // noted, so a later hit of the attack may try again.
        if (HasApplied({key->GetIdentity(), 0}, hit.Target) || CheckShouldApplyEffect(*key, hit.GetMonster()) < 1)
            continue;
        SetApplied({key->GetIdentity(), 0}, hit.Target);
        const Json& data = key->Data();
        // The amount becomes a share of the hit: a key of 20 % on a hit of 150 deals 30 over time.
        const auto dot = New<DamageOverTimeData>(static_cast<float>(PartOf(*key)), SafeRead::Float(data, "time"_sym),
            SafeRead::Float(data, "tick_time"_sym), data["graphic"_sym], SafeRead::Bool(data, "extends_time"_sym),
            SafeRead::Bool(data, "pop_damage"_sym));
        hit.Target.AddDot(*dot, source, *hit.Amount * dot->PercentOfAttackDamage);
    }
}

void HeroAttackInstance::AfterStrike(Hit& hit)
{
    // Decided before the effects after damage and carried out after them, so they can read from
    // the hit whether it stuns, along with the armor status.
    DecideHitStun(hit);
    hit.Armor = ArmorHitStatus::NoArmor;
    // Any loss of armor counts as breaking it: from 5 to 4 is BrokeArmor, while 5 to 5 is
    // FailedToBreakArmor.
    if (hit.WasArmored)
        hit.Armor = hit.ArmorBefore <= hit.GetMonster()->ArmorLeft() ? ArmorHitStatus::FailedToBreakArmor
                                                                     : ArmorHitStatus::BrokeArmor;
    armorHitStatus[&hit.Target] = hit.Armor;
    DoMonsterHitEffects(MonsterHitMode::AfterDamage, hit);
    if (hit.IsStun)
        ApplyStun(hit);
    if (isRegularHeroAttack) {
        DealBonusDamage(hit);
        if (hit.IsCrit)
            ApplyCritEffects(hit);
    }
    DoMonsterHitEffects(MonsterHitMode::ApplyLast, hit);
}

void HeroAttackInstance::RecordHit(Hit& hit)
{
    if (hit.Amount) {
        ++totalHits;
        HitType& type = hitMonsters[&hit.Target];
        // A target hit several times keeps the highest type it has seen.
        type = std::max(type, hit.Type);
        if (isRegularHeroAttack && !hit.WasHitBefore)
            hero->AttackLanded(*this, hit.Target, *hit.Result, *hit.Amount);
    }
    if (hit.Result->Killed)
        killedMonsters.Add(&hit.Target);
    // The total includes the bonus damage. A hit that dealt nothing is still counted above but
    // isn't reported as damage.
    if (hit.Total <= 0 || !attackDef)
        return;
    // Such an attack sums its damage per target instead of firing an event for each hit.
    if (attackDef->BufferHitDamage)
        totalledMonsterDamage[&hit.Target] += hit.Total;
    else
        controller.ActiveCampaign().EventDispatcher().FireHeroAttackSingleHit(*this, hit.Target, hit.Total);
}

// --- Stun

void HeroAttackInstance::DecideHitStun(Hit& hit)
{
    // The empty Feature stands for the stun in the table of applied things, which limits the
    // attack to one stun per target.
    const Feature stun{};
    if (HasApplied(stun, hit.Target))
        return;
    Monster& monster = *hit.GetMonster();
    const EffectKeyQueryParams& query = controller.ControllerQueryParams();
    const auto longerBy = [&](EffectKey& key) {
        const float seconds = SafeRead::Float(key.Data(), "duration"_sym);
        // The longest duration wins and brings its graphic with it. Both are kept unbuffed, so the
        // buff is applied once, when a length is chosen below.
        if (seconds > stunLength) {
            stunLength = seconds;
            stunGraphicID = SafeRead::Int(key.Data(), "graphic"_sym);
        }
    };
    for (EffectKey* key :
        monster.EffectKeys().GetEffectsByKey("add_attack_stun"_sym, ParentMode::IncludeParents, &query))
        if (CheckShouldApplyEffect(*key, &monster, "amount"_sym) > 0) {
            baseDoesStun = true;
            longerBy(*key);
        }
    if (hit.IsCrit)
        for (EffectKey* key :
            hero->EffectKeys().GetEffectsByKey("stun_on_crit"_sym, ParentMode::IncludeParents, &query))
            if (CheckShouldApplyEffect(*key, &monster) > 0) {
                hit.IsStun = true;
                longerBy(*key);
            }
    hit.IsStun |= baseDoesStun;
    HitStun chosen{hit.IsStun ? GetBuffedStunLength(stunLength) : 0, stunGraphicID};
    // A stun passed in by the caller takes the place of the one worked out so far, even if it is
    // shorter.
    if (hit.Stun) {
        hit.IsStun = true;
        chosen = {GetBuffedStunLength(hit.Stun->Length), hit.Stun->GraphicID};
    }
    if (monster.Def().Boss)
        for (EffectKey* key :
            hero->EffectKeys().GetEffectsByKey("additional_chance_stun_boss"_sym, ParentMode::IncludeParents, &query)) {
            if (CheckShouldApplyEffect(*key, &monster, "amount"_sym) < 1)
                continue;
            const float seconds = GetBuffedStunLength(SafeRead::Float(key->Data(), "duration"_sym));
            // Compares buffed lengths: against a chosen stun of 2 seconds, a key of 1 second is
            // skipped and one of 3 replaces it. If nothing stuns yet, any length is taken.
            if (hit.IsStun && seconds < chosen.Length)
                continue;
            const std::int32_t graphic = SafeRead::Int(key->Data(), "graphic"_sym);
            // A graphic of 0 means the key names none, so the one chosen before stays.
            chosen = {seconds, graphic != 0 ? graphic : chosen.GraphicID};
            hit.IsStun = true;
        }
    if (!hit.IsStun)
        return;
    hit.Stun = chosen;
    // Noted only once a stun is certain, so a target whose rolls all failed can still be stunned
    // by a later hit of this attack.
    SetApplied(stun, hit.Target);
}

void HeroAttackInstance::ApplyStun(Hit& hit)
{
    stunnedMonsters.Add(&hit.Target);
    if (!hit.Result->Killed)
        return hit.Target.Stun(hit.Stun->Length, hit.Stun->GraphicID, this);
    // A killed monster can't be stunned any more, but listeners still learn of it, with the state
    // telling whether it was stunned before the hit.
    if (Monster* monster = hit.GetMonster())
        controller.ActiveCampaign().EventDispatcher().FireMonsterStunnedChanged(
            *monster, source, hit.WasStunned ? MonsterStunState::ExtendedKilled : MonsterStunState::AddedKilled);
}

// --- Bonus damage

Quad HeroAttackInstance::DealBonus(MonsterTarget& target, Quad amount, const PopTextInfo& text, Projectile* shot)
{
    if (!target.GetMonster())
        return 0;
    const bool hasText = text.GroupingCategory != PopTextCategory::None;
    // Passes 0 unique hits, so the bonus doesn't count as a further hit, and no crit.
    return target.Damage(amount, 0, source, hasText ? &text : nullptr, true, shot, nullptr).FinalAmount;
}

Quad HeroAttackInstance::BonusDamageWithPopup(
    bool separatePopup, MonsterTarget& target, Quad amount, const PopTextInfo& text, float delay, Projectile* shot)
{
    if (!separatePopup)
        return DealBonus(target, amount, text, shot);
    // The attack may be over by then, so the target waits.
    const auto deal = [target = &target, source = source, amount, text, shot = Weak<Projectile>(shot)] {
        const bool hasText = text.GroupingCategory != PopTextCategory::None;
        // The monster is looked up when the timer fires, as it may be gone after the delay.
        if (target->GetMonster())
            target->Damage(amount, 0, source, hasText ? &text : nullptr, true, shot, nullptr);
    };
    const auto timer = New<engine::SimpleTimer>(delay, Bind(&target, deal));
    // The delay runs only while game timers may run, so it doesn't pass during a halt of the game.
    timer->PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(&controller);
    // Returned before the damage is dealt, so the caller's total holds the planned amount and not
    // what the target takes later.
    return amount;
}

// New keys also belong into HasBonusDamageKeys.
void HeroAttackInstance::DealBonusDamage(Hit& hit)
{
    if (!HasBonusDamageKeys(hero->EffectKeys()))
        return;
    // Every bonus is a share of the blow itself and not of earlier bonuses, so they add up: 20 %
    // and 30 % of 100 deal 50.
    const Quad amount = *hit.Amount;
    const auto deal = [&](EffectKey& key, Quad bonus) {
        // Keys without separate_popup count as having it set, so their bonus comes after the
        // delay.
        hit.Total += BonusDamageWithPopup(SafeRead::Bool(key.Data(), "separate_popup"_sym, true), hit.Target, bonus,
            PopTextInfo(), bonusDelay, hit.Shot);
    };
    const auto forEach = [&](Symbol name, auto dealBy) {
        for (EffectKey* key :
            hero->EffectKeys().GetEffectsByKey(name, ParentMode::IncludeParents, &controller.ControllerQueryParams())) {
            if (!hero)
                return;
            if (CheckShouldApplyEffect(*key, hit.GetMonster()) > 0)
                dealBy(*key);
        }
    };
    const auto dealPart = [&](EffectKey& key) { deal(key, amount * PartOf(key)); };

    forEach("bonus_damage_range"_sym, [&](EffectKey& key) {
        const Quad least = SafeRead::Quad(key.Data(), "min_amount"_sym) * key.BonusMult() / 100;
        // Picks evenly between the two shares: with a minimum of 10 %, a maximum of 30 % and a
        // roll of 0.5, a blow of 100 gives 20.
        deal(key, amount * (least + base::SharedRandom().NextDouble() * (PartOf(key) - least)));
    });
    forEach("bonus_damage_every"_sym, dealPart);
    forEach("next_attack_bonus_damage"_sym, dealPart);
    // This condition and those for stun, damage over time and armor use the snapshots, since the
    // blow itself has damaged the monster by now.
    if (hit.WasDamaged)
        forEach("bonus_damage_when_monster_damaged"_sym, dealPart);
    if (hit.WasStunned)
        forEach("bonus_damage_when_monster_stunned"_sym, dealPart);
    forEach("bonus_damage_when_monster_has_tag"_sym, [&](EffectKey& key) {
        Monster* const monster = hit.GetMonster();
        if (monster && monster->Def().ParseTagExpression(SafeRead::GetString(key.Data(), "tag_expression"_sym)))
            dealPart(key);
    });
    if (!hit.DotAttacks.IsEmpty())
        forEach("bonus_damage_when_monster_dot"_sym, [&](EffectKey& key) {
            const std::vector<std::int32_t> from = SafeRead::ListInt(key.Data(), "optional_from_attacks"_sym);
            // Without the list, damage over time from any attack will do. A list that is present
            // but empty matches none.
            if (!key.Data().Has("optional_from_attacks"_sym)
                || std::ranges::any_of(from, [&](std::int32_t id) { return hit.DotAttacks.Contains(id); }))
                dealPart(key);
        });
    if (hit.WasArmored)
        forEach("bonus_armored_damage"_sym, dealPart);
    forEach("bonus_damage_when_monster_attacking"_sym, [&](EffectKey& key) {
        const Monster* monster = hit.GetMonster();
        // One slot under attack by this monster is enough, whichever hero stands there.
        if (monster && std::ranges::any_of(controller.GetFormation().Slots(), [monster](const FormationSlot* slot) {
                return slot->IsMonsterAttacking(*monster);
            }))
            dealPart(key);
    });
    forEach("bonus_damage_monster_percent_from_party_range"_sym, [&](EffectKey& key) {
        if (Monster* monster = hit.GetMonster()) {
            const Quad percent = EffectKeyCollection::DistanceFromPartyValue(
                *monster, controller, PartyDistanceMode::DistanceFromParty, key.GetDefaultComputedAmount(), key.Data());
            // The value is still a percentage here: 25 on a blow of 80 deals 20. At 0 or below, no
            // damage is dealt at all.
            if (percent > 0)
                deal(key, amount * percent / 100);
        }
    });
}

void HeroAttackInstance::ApplyCritEffects(Hit& hit)
{
    if (hit.Shot)
        hit.Shot->SetImpactGraphicID(critImpactGraphic);
    for (EffectKey* key : hero->EffectKeys().GetEffectsByKey(
             "add_crit_effect"_sym, ParentMode::IncludeParents, &controller.ControllerQueryParams())) {
        const Json& data = key->Data();
        const Quad amount = key->GetDefaultComputedAmount();
        // The same amount fills the template and is later set on the effect's base key.
        const Ref<EffectDef> effectDef = EffectTemplate::Fill(data["crit_effect"_sym], *key, amount);
        IEffectOwner* target = hit.GetMonster();
        // The later flag wins: target_hero goes before target_global, and with neither of them the
        // effect goes to the monster.
        if (SafeRead::Bool(data, "target_global"_sym))
            target = &controller.ActiveCampaign();
        if (SafeRead::Bool(data, "target_hero"_sym))
            target = hero;
        // The monster may be gone by now, which leaves no target unless a flag named another.
        if (!effectDef || !target)
            continue;
        const Ref<IEffectSource> from = EffectTemplate::SourceOf(*key, GetSourceWith(key->Source()));
        const Ref<Effect> effect = New<Effect>(&controller, from, effectDef, target);
        effect->BaseEffectKey().SetEffectAmount(amount);
        // Amount, owner and this setting are in place before the effect is applied, so its
        // requirements are checked against them.
        effect->RequiresActiveOwner = false;
        effect->SetOwner(hero);
        effect->RemoveOnFinish();
        effect->CheckRequirementsAndApply();
        if (data.Has("override_from"_sym))
            effect->OverrideOwnerName(SafeRead::GetString(data, "override_from"_sym));
    }
}

}
