/*
 * Works out a hero's damage per second and from it the damage of single attacks, the numbers in
 * tooltips and the measured totals. GetDPSAtLevel sends the base damage of a level through the
 * hero's effects, and DPS caches that until SetNeedsDPSUpdate is called. AttackDamage picks the
 * damage per second and the cooldown that fit the question, and AttackBuffedDamage turns them into
 * damage with the attack's own modifiers, targets and chained attacks. Ultimates are based on the
 * party's damage instead. Even const getters can renew the cache and report a change.
 */
#include "base/log.h"
#include "base/scoped.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game_settings.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/hero_stat_params.h"
#include "game/battle/instrumentation/instrumentation_handler.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/effects/keys/effect_key.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"

namespace game
{

// How much damage a hero deals: each second by its level and effects, and from that with each attack.

namespace
{

bool NamesAttack(const Json& data, std::int32_t id)
{
    return SafeRead::NullableInt(data, "attack_id"_sym) == id || SafeRead::Lists(data, "attack_ids"_sym, id);
}

AttackDef& DamagingAttack(AttackDef& attack)
{
    // The other attack comes from the shared definitions, not from the hero's own copies. If its
    // id isn't found, the attack's own damage counts.
    AttackDef* const other = attack.UseDamageFromOtherAttack
        ? OstvarsGameDataSet::Instance().GetAttackDefByID(*attack.UseDamageFromOtherAttack)
        : nullptr;
    return other ? *other : attack;
}

const Json& AnimationData(const AttackDef& attack)
{
    static const Json none;
    return attack.AnimationInfo() ? attack.AnimationInfo()->AllData : none;
}

std::optional<double> PercentOfPartyDPS(const AttackDef& attack)
{
    return attack.AnimationInfo() ? attack.AnimationInfo()->PercentOfPartyDPS : std::nullopt;
}

Quad PartyDPSForUltimates(const ActiveCampaignData& campaign)
{
    return GameSettings::Instance().NewDPS ? campaign.UltimateDamageDPS() : campaign.ModifiedAttackBasedDPS();
}

}

HeroStatParams HeroStatParams::Default()
{
    HeroStatParams params;
    // Describes a living hero on the field with his buffs and status. DPS and ClickDamage use
    // these.
    params.OnlyFielded = params.OnlyAlive = params.IncludeBuffs = params.WithStatus = true;
    return params;
}

HeroStatParams HeroStatParams::LocalBenched()
{
    HeroStatParams params;
    params.IncludeBuffs = params.LocalOnly = true;
    return params;
}

EffectKeyQueryParams Hero::GetQueryParamsFromHeroStatParams(HeroStatParams params) const
{
    // Offline asks without a controller and lets effects of dead heroes count. LocalOnly leaves
    // out the parent's effects but includes benched heroes.
    return {.Controller = params.Offline ? nullptr : controller,
        .IncludeFromDeadHeroes = params.Offline,
        .IncludeBuffs = params.IncludeBuffs,
        .IncludeParent = !params.LocalOnly,
        .IncludeBenchedHeroes = params.LocalOnly,
        .WithStatus = params.WithStatus,
        .UserActionDependentOnly = params.StaticDPSOnly};
}

// --- Damage per second

namespace
{

// Whether the parameters ask for the same as the controller's own query. Values are kept only for that one.
bool IsUsual(const HeroStatParams& params)
{
    // OnlyFielded and OnlyAlive aren't compared, because they decide whether the hero counts at
    // all and not which effects are asked.
    return params.IncludeBuffs && params.WithStatus && !params.LocalOnly && !params.Offline && !params.StaticDPSOnly;
}

}

Quad Hero::GetDPSAtLevel(std::int32_t atLevel, HeroStatParams params) const
{
    // Amounts of effects may ask for the damage that they change.
    if (!controller || inDPSCalc || type != HeroType::Hero || (params.OnlyFielded && benched)
        || (params.WithStatus && !ShouldApplyDPS()) || (params.OnlyAlive && health <= 0))
        return 0;
    // A nested request for the damage finds this set and gets 0 instead of recursing without end.
    // It is reset when the method is left.
    const base::Scoped calculating(inDPSCalc, true);
    return WithEffects("hero_dps_mod"_sym, def.GetBaseDPSAtLevel(atLevel), params);
}

Quad Hero::GetClickDamageAtLevel(std::int32_t atLevel, HeroStatParams params) const
{
    // Other than for damage per second, there is no guard against nested calls here, and the
    // status check is IsBlocked alone.
    if (!controller || type != HeroType::Hero || (params.OnlyFielded && benched)
        || (params.WithStatus && IsBlocked(ActiveGameInstanceId)) || (params.OnlyAlive && health <= 0))
        return 0;
    return WithEffects("hero_click_damage_mod"_sym, def.GetBaseClickDamageAtLevel(atLevel), params);
}

Quad Hero::WithEffects(Symbol chain, Quad damage, HeroStatParams params) const
{
    const auto value = [&](const EffectKeyQueryParams& query) {
        // Effects can lower the damage to 0 but not below.
        return Quad::Max(effects->GetEffectChainValue(chain, damage, query), 0);
    };
    return IsUsual(params) ? value(controller->ControllerQueryParams())
                           : value(GetQueryParamsFromHeroStatParams(params));
}

Quad Hero::DPS() const
{
    if (!controller) {
        ReportNoParty("DPS");
        return 0;
    }
    if (!needsDPSUpdate)
        return cachedDPS;
    // Asked from inside a running calculation. The 0 isn't stored and the update stays due, so the
    // next call from outside works the value out properly.
    if (inDPSCalc)
        return 0;
    bool asAnother = false;
    // The loop only finds out whether such a key exists. If another hero is the strongest, his
    // damage is taken over.
    for ([[maybe_unused]] EffectKey* key : effects->GetEffectsByKey(
             "use_highest_formation_dmg"_sym, ParentMode::IncludeParents, &controller->ControllerQueryParams())) {
        asAnother = true;
        const Hero* strongest = UserData::Instance().HeroHandler().GetHighestDamageHeroInFormation();
        if (strongest && strongest != this)
            cachedDPS = strongest->DPS();
    }
    // Cleared before the calculation, so effects that ask for DPS meanwhile get the previous
    // value.
    needsDPSUpdate = false;
    if (asAnother)
        return cachedDPS;
    // The new value is stored before OnDPSChanged runs, so whoever reacts to it reads the current
    // damage.
    const Quad before = std::exchange(cachedDPS, GetDPSAtLevel(level, HeroStatParams::Default()));
    if (before != cachedDPS)
        OnDPSChanged();
    return cachedDPS;
}

void Hero::SetNeedsDPSUpdate()
{
    needsDPSUpdate = true;
}

Quad Hero::ClickDamage() const
{
    return GetClickDamageAtLevel(level, HeroStatParams::Default());
}

// --- Damage of an attack

Quad Hero::AttackDamage(AttackDef& asked, DamageDPSMode mode, TargetsMode targets, ChainedAttacksMode chained) const
{
    if (!controller) {
        ReportNoParty("AttackDamage");
        return 0;
    }
    const bool isStatic = mode == DamageDPSMode::StaticDPS;
    // Static damage counts only effects that depend on the user's actions.
    const EffectKeyQueryParams& query
        = isStatic ? controller->ControllerUserActionQueryParams() : controller->ControllerQueryParams();
    // Compared by id, since the caller may hold another copy of the same attack.
    if (baseAttack && asked.ID == baseAttack->ID
        && effects->GetEffectsByKey("use_highest_formation_dmg"_sym, ParentMode::IncludeParents, &query).Any()) {
        const Hero* strongest = controller->GetUserData().HeroHandler().GetHighestDamageHeroInFormation();
        // Only a different hero is asked, otherwise the call would come back to this one.
        if (strongest && strongest != this && strongest->BaseAttack())
            return strongest->AttackDamage(*strongest->BaseAttack());
    }

    if (const std::optional<double> percent = PercentOfPartyDPS(asked)) {
        const Quad party = GameSettings::Instance().NewDPS ? campaign->UltimateDamageDPS() : campaign->BaseDPS();
        // With a party damage of 2000 and 150 percent the share is 3000. It takes the place of the
        // hero's own damage per second.
        const Quad share = party * *percent / 100;
        return AttackBuffedDamage(share, asked, asked.GetBaseCooldownTimeForDamage(*campaign), targets, chained, query);
    }
    AttackDef& attack = DamagingAttack(asked);
    double cooldown = attack.GetBaseCooldownTimeForDamage(*campaign);
    // OnlyFielded and OnlyAlive stay off, so a benched or dead hero gets a value instead of 0.
    HeroStatParams fielded;
    fielded.IncludeBuffs = fielded.WithStatus = true;
    Quad dps;
    if (isStatic) {
        fielded.StaticDPSOnly = true;
        // A hero that has no level yet is counted as level 1.
        dps = GetDPSAtLevel(std::max(1, level), fielded);
        const EffectKeyQueryParams ofAttack{.Controller = controller,
            .FilterFunc = AttackDef::GetOptionalAttackIdsFilterFunc(&attack),
            .UserActionDependentOnly = true};
        // The cooldown is worked out from the same restricted effects as the damage, so the two
        // belong together.
        const CooldownChange change = GetGenericAttackCooldownReduction(&attack, &ofAttack, true, false);
        cooldown = attack.GetSimpleBuffedCooldownTime(change.Reduction, change.Mult);
    } else if (mode == DamageDPSMode::ForceAsIfFielded && (benched || level < 1))
        dps = GetDPSAtLevel(std::max(1, level), fielded);
    else
        dps = DPS();
    return AttackBuffedDamage(dps, attack, cooldown, targets, chained, query);
}

Quad Hero::AttackDamage(AttackDef& asked, std::int32_t atLevel, HeroStatParams params, TargetsMode targets,
    ChainedAttacksMode chained) const
{
    if (!controller) {
        ReportNoParty("AttackDamage at a level");
        return 0;
    }
    // Takes the damage for the given level directly and leaves the cached value of DPS alone.
    AttackDef& attack = DamagingAttack(asked);
    return AttackBuffedDamage(GetDPSAtLevel(atLevel, params), attack, attack.GetBaseCooldownTimeForDamage(*campaign),
        targets, chained, GetQueryParamsFromHeroStatParams(params));
}

Quad Hero::AttackBuffedDamage(Quad dps, AttackDef& attack, double cooldown, TargetsMode targets,
    ChainedAttacksMode chained, const EffectKeyQueryParams& query) const
{
    const bool isUltimate = attack.IsUltimate();
    Quad damage;
    if (isUltimate) { // by what the whole party deals
        damage
            = PartyDPSForUltimates(*campaign) * attack.GetBaseCooldownTimeForDamage(*campaign) * attack.DamageModifier;
        if (GameSettings::Instance().NewDPS)
            damage *= campaign->GlobalUltimateDamageMultiplier();
    } else {
        // With 200 damage per second, a cooldown of 5 and a modifier of 1.2 one attack deals 1200.
        // A longer cooldown thus means a stronger hit. For ultimates the parameters dps and
        // cooldown aren't used.
        damage = dps * cooldown * attack.DamageModifier;
        for (EffectKey* key :
            effects->GetEffectsForOutput("per_attack_damage_mod"_sym, ParentMode::IncludeParents, &query))
            if (NamesAttack(key->Data(), attack.ID))
                damage *= 1 + key->GetDefaultComputedAmount() / 100;
    }
    const Symbol chain = isUltimate ? "ultimate_attack_damage_mod"_sym : "base_attack_damage_mod"_sym;
    damage = effects->GetEffectChainValue(chain, damage, query);
    if (targets == TargetsMode::ForNumAttackTargets)
        damage *= attack.GetNumTargets(*controller, effects, true);

    if (chained == ChainedAttacksMode::ThisAttackOnly || !attack.GetChainedAttackDef())
        return damage;
    Quad rest;
    // Each chained attack is calculated for itself alone, so none is counted twice.
    Set<std::int32_t> seen{attack.ID}; // a chain may lead back into itself
    for (AttackDef* next = attack.GetChainedAttackDef(); next && seen.Add(next->ID); next = next->GetChainedAttackDef())
        rest += AttackBuffedDamage(dps, *next, next->GetBaseCooldownTimeForDamage(*campaign), targets,
            ChainedAttacksMode::ThisAttackOnly, query);
    // With 100 for this attack and 60 + 70 for the chained ones, including them gives 230;
    // otherwise the larger side counts, here 130.
    return chained == ChainedAttacksMode::IncludeChainedAttacks ? damage + rest : Quad::Max(damage, rest);
}

// --- Damage per second of the base attack

Quad Hero::BaseAttackDPS() const
{
    // An attack that takes its share from the party has no damage per second of its own and counts
    // as 0.
    if (!controller || !baseAttack || PercentOfPartyDPS(*baseAttack))
        return 0;
    // Damage is based on the cooldown for damage, the rate on the current one. A hit of 1000 every
    // 4 seconds gives 250.
    return AttackDamage(*baseAttack, DamageDPSMode::UseFieldedStatus, TargetsMode::ForNumAttackTargets)
        / baseAttack->CooldownTime();
}

Quad Hero::ModifiedBaseAttackDPS() const
{
    if (!controller || !baseAttack || benched)
        return 0;
    const Quad dps = BaseAttackDPS();
    // The measured multiplier is applied only once the controller is inited; before that the plain
    // value is returned.
    return controller->Inited() ? dps * campaign->GetInstrumentationHandler().GetHeroAverageDPSMultOverBase(def) : dps;
}

Quad Hero::GetStaticBaseAttackDPS() const
{
    if (!controller || !baseAttack || benched)
        return 0;
    if (!controller->Inited())
        return BaseAttackDPS();
    if (!Alive())
        return 0;
    const EffectKeyQueryParams query{.Controller = controller,
        .FilterFunc = AttackDef::GetOptionalAttackIdsFilterFunc(baseAttack),
        .UserActionDependentOnly = true};
    // Damage and cooldown use the same kind of restricted query, so passing effects change neither
    // side of the division.
    const CooldownChange change = GetGenericAttackCooldownReduction(baseAttack, &query, true, false);
    return AttackDamage(*baseAttack, DamageDPSMode::StaticDPS, TargetsMode::ForNumAttackTargets,
               ChainedAttacksMode::IncludeChainedAttacks)
        / baseAttack->GetSimpleBuffedCooldownTime(change.Reduction, change.Mult);
}

Quad Hero::StaticBaseAttackDPS() const
{
    // NaN marks a value that hasn't been stored yet. It is then worked out for this call but not
    // kept; UpdateStaticBaseAttackDPS does the storing.
    return Quad::IsNaN(cachedStaticBaseAttackDPS) ? GetStaticBaseAttackDPS() : cachedStaticBaseAttackDPS;
}

Quad Hero::UpdateStaticBaseAttackDPS()
{
    if (!controller)
        return 0;
    const Quad before = std::exchange(cachedStaticBaseAttackDPS, GetStaticBaseAttackDPS());
    if (before != cachedStaticBaseAttackDPS)
        OnDPSChanged();
    return cachedStaticBaseAttackDPS;
}

std::optional<Quad> Hero::InstrumentedAverageDPS() const
{
    if (!controller)
        return 0;
    // Empty means that nothing can be measured yet, while a dead hero has a real 0.
    if (!controller->Inited())
        return {};
    return Alive() ? campaign->GetInstrumentationHandler().GetHeroInstrumentedOnlyDPS(def, InstrumentedDPSType::LowPass)
                   : 0;
}

// --- For players

std::vector<Quad> Hero::GetAttackTooltipDamage(AttackDef& attack, bool) const
{
    std::vector<Quad> damages;
    if (!controller) {
        ReportNoParty("GetAttackTooltipDamage");
        return damages;
    }
    Set<const AttackDef*> seen;
    for (AttackDef* next = &attack; next && seen.Add(next); next = next->GetChainedAttackDef()) {
        const std::optional<Quad> damage = GetOneAttackTooltipDamage(*next);
        // The first attack without a number ends the list, so attacks chained after it don't
        // appear either.
        if (!damage)
            break;
        damages.push_back(*damage);
    }
    return damages;
}

std::optional<Quad> Hero::GetOneAttackTooltipDamage(AttackDef& attack) const
{
    const Json& data = AnimationData(attack);
    if (SafeRead::Bool(data, "no_damage_display"_sym))
        return {};
    const Symbol instead = SafeRead::GetSymbol(data, "tooltip_damage_override"_sym);
    if (instead == "kesperah_ult"_sym) {
        const Ref<EffectDef> effect = EffectDef::GetEffectDefFromJSONObject(data["kesperah_effect"_sym]);
        if (!effect)
            return 0;
        const Quad buff = effects->GetEffectKeyValue("buff_ultimate"_sym, "amount"_sym, 1,
            EffectKeyCombineMode::Multiplicative, controller->ControllerQueryParams());
        // The amount from the effect's description is a percentage: a party damage of 1000, a buff
        // of 1.5 and an amount of 200 give 3000.
        return PartyDPSForUltimates(*campaign) * buff * SafeRead::Quad(effect->DescriptionData, "amount"_sym) / 100;
    }
    const Quad damage = AttackDamage(attack, DamageDPSMode::ForceAsIfFielded);
    if (instead == "thessop_ult"_sym) {
        std::int32_t factor = 1;
        // The monster with the most stacks decides: stacks of 0 and 3 give a factor of 4. Without
        // monsters it stays 1.
        for (const Ref<Monster>& monster : controller->GetArea().ActiveMonsters())
            factor = std::max(factor, monster->BossPowerBoostStacks() + 1);
        return damage * factor;
    }
    return damage + HeroAttackInstance::GetBonusDamage(controller, const_cast<Hero*>(this), attack, damage);
}

// --- Measured damage

void Hero::InstrumentDamage(Quad attempted, HeroAttackInstance* attack)
{
    // Only base attacks of real heroes are added up. It goes by the original definition, and
    // damage without an attack isn't counted.
    if (attack && type == HeroType::Hero && !attack->OriginalAttackDef()->IsUltimate())
        totalRunningDamage += attempted;
}

Quad Hero::GetAndClearTotalRunningDamage()
{
    // Reading empties the total, so each amount is handed out once and a second reader would get
    // only what came after.
    return std::exchange(totalRunningDamage, Quad());
}

std::int32_t Hero::GetTargetPriority() const
{
    if (!controller) {
        ReportNoParty("GetTargetPriority");
        return 0;
    }
    return static_cast<std::int32_t>(
        effects->GetEffectChainValue("target_priority_mod"_sym, 0, controller->ControllerQueryParams()));
}

}
