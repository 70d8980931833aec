// The damage of a party a second, and the highest hit that ultimates go by.
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/crit_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/instrumentation/instrumentation_handler.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/game_rule_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"

#include "base/small_list.h"
#include "engine/foundation/safe_read.h"

namespace game
{

namespace
{

// Points into the definition itself, without a copy. Null when there is no such rule, and callers
// then keep their defaults.
const Json* FindRule(Symbol name)
{
    const GameRuleDef* rule = OstvarsGameDataSet::Instance().GetGameRuleDefByRuleName(name);
    return rule ? &rule->Rule : nullptr;
}

bool Attacks(const Hero& hero)
{
    return hero.BaseAttack() && !hero.Benched();
}

}

void ActiveCampaignData::StartDamageRates()
{
    // No real total is -1, so the first calculation counts as a change and is announced even when
    // it comes to 0.
    baseDPS = attackBasedDPS = modifiedAttackBasedDPS = displayModifiedAttackBasedDPS = staticAttackBasedDPS = -1;
    averagedDPS.reset();
    highestHitHero = nullptr;
    highestHitDamage = 0;
    timeSinceHighestHit = 0;
    highestHitCooldown = shortestUltimateCooldown = 1;
    // No rounded time is -1, so this makes HighestHitDecay calculate anew.
    decayedSeconds = -1;
    ReadUltimateRule();

    const Json* rule = FindRule("offline_gold_params"_sym);
    // Ten seconds when the rule or its entry is missing. The clamp below turns 0 into 1 and 1000
    // into 300.
    const float period = rule ? SafeRead::Float(*rule, "modified_dps_update_timer_seconds"_sym, 10) : 10;
    modifiedDPSTimer.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(gameController);
    modifiedDPSTimer.Start(
        std::clamp(period, 1.0f, 300.0f), Bind<&ActiveCampaignData::CheckModifiedDPS>(this), engine::Repeat::Loop);
    // True only the first time. Hooked again on a second start, the handlers would run twice for
    // each hit.
    if (!std::exchange(hearsHits, true)) {
        events->HeroAttackSingleHit.Add(Bind<&ActiveCampaignData::SingleTargetHit>(this));
        events->HeroAttackEnded.Add(Bind<&ActiveCampaignData::HeroAttackEnded>(this));
    }
}

void ActiveCampaignData::ReadUltimateRule()
{
    // Goes back to the defaults first. The reads below pass the present value as the fallback, so
    // a missing entry keeps its default and nothing is left over from an earlier rule.
    ultimateRule = {};
    const Json* rule = FindRule("ultimate_damage_params"_sym);
    if (!rule)
        return;
    UltimateRule& to = ultimateRule;
    if (SafeRead::GetSymbol(*rule, "mode"_sym) == "exponential"_sym)
        to.Mode = UltDecayMode::Exponential;
    to.FalloffExponent2 = SafeRead::Double(*rule, "falloff_exponent2"_sym, to.FalloffExponent2);
    to.FalloffDelay = SafeRead::Double(*rule, "falloff_delay"_sym, to.FalloffDelay);
    to.FalloffPeriod = SafeRead::Double(*rule, "falloff_period"_sym, to.FalloffPeriod);
    to.MinHighestHitMultiplier = SafeRead::Double(*rule, "min_highest_hit_multiplier"_sym, to.MinHighestHitMultiplier);
    to.FalloffExponent = SafeRead::Double(*rule, "falloff_exponent"_sym, to.FalloffExponent);
    to.FalloffCooldownMultiplier
        = SafeRead::Double(*rule, "falloff_cooldown_multiplier"_sym, to.FalloffCooldownMultiplier);
    to.BasedOnDPS = SafeRead::Bool(*rule, "dps_based"_sym, to.BasedOnDPS);
    to.GlobalDamageMultiplier = SafeRead::Double(*rule, "global_damage_multiplier"_sym, to.GlobalDamageMultiplier);
    to.MinDPS = SafeRead::Double(*rule, "min_ultimate_dps"_sym, to.MinDPS);
}

// --- Damage a second

void ActiveCampaignData::UpdateDPS()
{
    base::SmallList<Hero*, 16> fielded;
    for (Hero* const hero : Heroes())
        if (hero->Controller() == gameController && hero->Slot())
            fielded.Add(hero);
    // The damage of one may depend on that of another: no old value may be left when the first is asked.
    for (Hero* const hero : fielded)
        hero->SetNeedsDPSUpdate();
    Quad base, attackBased;
    for (const Hero* const hero : fielded)
        base += hero->DPS();
    for (const Hero* const hero : fielded)
        attackBased += hero->BaseAttackDPS();

    // Totals that are unchanged or not finite leave the old values and raise nothing. A change in
    // the modified damage alone is picked up by the timer, through CheckModifiedDPS.
    if ((base == baseDPS && attackBased == attackBasedDPS) || !base.IsFinite() || !attackBased.IsFinite())
        return;
    // Stored before the event, so that listeners read the new totals. The modified values are
    // still the old ones until the call at the end.
    baseDPS = base;
    attackBasedDPS = attackBased;
    events->FireDPSChanged(CountUpNumbers());
    DoModifiedDPSUpdate(true);
}

void ActiveCampaignData::DoModifiedDPSUpdate(bool baseDPSUpdated)
{
    const Quad modified = CalculateModifiedDPS();
    if (modified != modifiedAttackBasedDPS) {
        modifiedAttackBasedDPS = modified;
        events->FireModifiedDPSChanged();
    }
    // The shown number holds still until it is off by more than 5% of the new value. With 1000
    // shown, 1040 is kept back (40 is under 52) but 1060 goes out (60 is over 53). A change of the
    // base totals always goes out.
    const Quad difference = Quad::Abs(displayModifiedAttackBasedDPS - modifiedAttackBasedDPS);
    if (baseDPSUpdated || difference > modifiedAttackBasedDPS * 0.05) {
        displayModifiedAttackBasedDPS = modifiedAttackBasedDPS;
        events->FireDisplayModifiedDPSChanged(baseDPSUpdated && CountUpNumbers());
    }
}

void ActiveCampaignData::CheckModifiedDPS()
{
    DoModifiedDPSUpdate(false);
}

Quad ActiveCampaignData::CalculateModifiedDPS() const
{
    if (!GameSettings::Instance().BetterOfflineGold)
        return attackBasedDPS;
    Quad sum;
    for (const Hero* hero : Heroes())
        if (Attacks(*hero)) {
            AttackDef& attack = *hero->BaseAttack();
            // A hit of 100 with an average multiplier of 1.5 and 2 hits on average, every 5
            // seconds, gives 100 * 1.5 * 2 / 5 = 60 a second.
            sum += hero->AttackDamage(attack) * instrumentation->GetLatestAverageDamageMultiplier(hero->Def())
                * instrumentation->GetLatestAverageNumHits(hero->Def()) / attack.CooldownTime();
        }
    return sum;
}

void ActiveCampaignData::UpdateStaticDPS()
{
    const Quad sum = CalculateStaticDPS();
    if (sum == staticAttackBasedDPS)
        return;
    staticAttackBasedDPS = sum;
    events->FireStaticDPSChanged();
}

Quad ActiveCampaignData::CalculateStaticDPS() const
{
    Quad sum;
    // Offline, or without the setting, no hero is asked, so their static values are not updated
    // either.
    if (!gameInstance.InOfflineMode() && GameSettings::Instance().BetterOfflineGold)
        for (Hero* hero : Heroes())
            if (Attacks(*hero))
                sum += hero->UpdateStaticBaseAttackDPS();
    return sum;
}

void ActiveCampaignData::CheckAveragedDPSUpdate()
{
    const std::optional<Quad> measured = MeasureAveragedDPS();
    if (measured == averagedDPS)
        return;
    averagedDPS = measured;
    events->FireAveragedDPSChanged();
}

// Empty means that no hero has an average yet, which is not the same as 0. Heroes without one are
// left out: 30 and none make 30.
std::optional<Quad> ActiveCampaignData::MeasureAveragedDPS() const
{
    std::optional<Quad> sum;
    for (const Hero* hero : Heroes())
        if (!hero->Benched())
            if (const std::optional<Quad> average = hero->InstrumentedAverageDPS())
                sum = sum.value_or(0) + *average;
    return sum;
}

Quad ActiveCampaignData::BaseDPS() const
{
    return baseDPS;
}

Quad ActiveCampaignData::ModifiedAttackBasedDPS() const
{
    return modifiedAttackBasedDPS;
}

Quad ActiveCampaignData::DisplayModifiedAttackBasedDPS() const
{
    return displayModifiedAttackBasedDPS;
}

Quad ActiveCampaignData::StaticAttackBasedDPS() const
{
    return staticAttackBasedDPS;
}

std::optional<Quad> ActiveCampaignData::AveragedDPS() const
{
    return averagedDPS;
}

Quad ActiveCampaignData::PowerScore() const
{
    return powerScore;
}

Quad ActiveCampaignData::CalculateGlobalDPSMultiplier()
{
    return effectKeys->GetEffectChainValue(
        "stat_global_dps_multiplier"_sym, 1, gameController->ControllerQueryParams());
}

// The effects give a percentage: 5 becomes 0.05, and without effects it is 0.
Quad ActiveCampaignData::CalculateClickDamageFromDPSMod()
{
    return effectKeys->GetEffectChainValue(
               "stat_global_click_damage_from_dps_mod"_sym, 0, gameController->ControllerQueryParams())
        / 100;
}

Quad ActiveCampaignData::CalculateGlobalAbilityCooldownMod()
{
    return effectKeys->GetEffectChainValue(
        "global_ability_cooldown_mod"_sym, 1, gameController->ControllerQueryParams());
}

// --- The highest hit

void ActiveCampaignData::UpdateTimeSinceHighestHit(float elapsed)
{
    // Announced only when a new second begins: from 1.9 to 2.1 the rounded time goes from 2 to 3,
    // while from 2.1 to 2.9 it stays 3.
    const double before = std::ceil(timeSinceHighestHit);
    timeSinceHighestHit += elapsed;
    if (std::ceil(timeSinceHighestHit) != before)
        events->FireUltimateDPSChanged();
}

// Kept for a second: each hit asks for it, but it changes only once a second.
double ActiveCampaignData::HighestHitDecay() const
{
    const double seconds = std::ceil(timeSinceHighestHit);
    // Stores the new second and compares the old one in a single step. Whatever else the decay
    // depends on must reset decayedSeconds to -1 when it changes.
    if (std::exchange(decayedSeconds, seconds) != seconds)
        highestHitDecay = CalculateHighestHitDecay(seconds);
    return highestHitDecay;
}

double ActiveCampaignData::CalculateHighestHitDecay(double seconds) const
{
    const UltimateRule& rule = ultimateRule;
    // With a base of 2, a delay of 10 and a period of 5, a hit 20 seconds old counts for 1 / 2^2 =
    // 0.25. The maximum keeps it at 1 until the delay is over.
    if (rule.Mode == UltDecayMode::Exponential)
        return 1 / std::pow(rule.FalloffExponent2, std::max(0.0, (seconds - rule.FalloffDelay) / rule.FalloffPeriod));
    if (seconds == 0) // also when there is no ultimate, whose cooldown is 0
        return 1;
    // With a cooldown of 100, a multiplier of 2 and an exponent of 2, after 100 seconds the age is
    // 0.5 and 1 - 0.25 = 0.75 is left. The minimum multiplier is the floor.
    const double age = seconds / (shortestUltimateCooldown * rule.FalloffCooldownMultiplier);
    return std::max(rule.MinHighestHitMultiplier, 1 - std::pow(age, rule.FalloffExponent));
}

Quad ActiveCampaignData::HighestHitScaledDamage() const
{
    return Quad::Max(0, highestHitDamage * HighestHitDecay());
}

Quad ActiveCampaignData::UltimateDamageDPS() const
{
    const Quad damage = HighestHitScaledDamage();
    // A hit of 600 with a cooldown of 6 gives 100 a second when the rule goes by DPS, else the
    // full 600. MinDPS holds even before the first hit.
    return Quad::Max(
        ultimateRule.MinDPS, ultimateRule.BasedOnDPS && highestHitCooldown > 0 ? damage / highestHitCooldown : damage);
}

double ActiveCampaignData::GlobalUltimateDamageMultiplier() const
{
    return ultimateRule.GlobalDamageMultiplier;
}

// Null until a hit has been recorded.
Hero* ActiveCampaignData::HighestHitHero() const
{
    return highestHitHero;
}

Quad ActiveCampaignData::HighestHitDamage() const
{
    return highestHitDamage;
}

double ActiveCampaignData::HighestHitCooldown() const
{
    return highestHitCooldown;
}

double ActiveCampaignData::TimeSinceHighestHit() const
{
    return timeSinceHighestHit;
}

void ActiveCampaignData::SingleTargetHit(ActiveCampaignData&, HeroAttackInstance& attack, MonsterTarget&, Quad damage)
{
    RecordHit(attack, damage);
}

void ActiveCampaignData::RecordHit(HeroAttackInstance& attack, Quad damage)
{
    if (!gameController->Inited() || !damage.IsFinite() || !attack.CountsForBUD())
        return;
    Hero* const hero = attack.GetHero();
    const AttackDef* const def = attack.GetAttackDef();
    // A new hit is measured against what is left of the old one: when 1000 has decayed to 500, a
    // hit of 600 replaces it. An equal one does not, and ultimates never count.
    if (!def || def->IsUltimate() || !hero || hero->Type() != HeroType::Hero || damage <= HighestHitScaledDamage())
        return;
    double cooldown = def->CooldownTime();
    // An attack without a cooldown of its own borrows that of the base attack. If there is still
    // none, the hit is dropped.
    if (cooldown == 0 && hero->BaseAttack())
        cooldown = hero->BaseAttack()->CooldownTime();
    if (cooldown <= 0)
        return;

    highestHitHero = hero;
    highestHitDamage = damage;
    timeSinceHighestHit = 0;
    highestHitCooldown = cooldown;
    // 0 means none found yet, and it stays so when no hero in the formation has an ultimate.
    shortestUltimateCooldown = 0;
    for (const FormationSlot* slot : gameController->GetFormation().Slots()) {
        const Hero* const other = slot->GetHero();
        AttackDef* const ultimate = other && other->Type() == HeroType::Hero ? other->UltimateAttack() : nullptr;
        if (!ultimate)
            continue;
        const CooldownChange change = other->GetGenericAttackCooldownReduction(ultimate, nullptr, false, true);
        const double base = ultimate->BaseCooldownTime;
        // Never less than a quarter of the base: 200 with a reduction of 40 and a factor of 0.5
        // gives 80, but with a reduction of 180 it would be 10 and becomes 50.
        const double effective = std::max(base * 0.25, (base - change.Reduction) * change.Mult);
        if (shortestUltimateCooldown == 0 || effective < shortestUltimateCooldown)
            shortestUltimateCooldown = effective;
    }
    // The cooldown may have changed while the rounded time has not, and the old decay would then
    // be kept. It has to be reset before the event, whose listeners may ask for the damage.
    decayedSeconds = -1;
    events->FireUltimateDPSChanged();
}

void ActiveCampaignData::ManuallySetBUD(HeroAttackInstance& attack, Quad amount, const CritInstance* crit)
{
    // A hit of 100 with a crit multiplier of 1.5 and 2 crit hits is recorded as 100 * 2.5 * 2 =
    // 500.
    RecordHit(attack, crit ? amount * (1 + crit->CritDamageMultiplier) * crit->CritHitCount : amount);
}

void ActiveCampaignData::HeroAttackEnded(ActiveCampaignData&, Hero& hero, HeroAttackInstance& attack)
{
    // Whichever attack has ended, the damage offered is that of the hero's base attack on a single
    // target. The checks and the cooldown in RecordHit still go by the ended attack, so the end of
    // an ultimate records nothing.
    if (AttackDef* base = hero.BaseAttack())
        ManuallySetBUD(attack,
            hero.AttackDamage(*base, DamageDPSMode::UseFieldedStatus, TargetsMode::ForSingleTarget,
                ChainedAttacksMode::HighestDamageAttackOnly));
}

}
