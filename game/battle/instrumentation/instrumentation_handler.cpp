/*
 * Measures how the battle really goes and turns it into factors over the plain figures for damage,
 * hits, damage per second and gold. Battle events add timed samples to the lists of a hero or of
 * the whole party. Update averages them at intervals, follows the trend of these averages and
 * keeps the result as the factor, with a copy in the saved stats. Setup has to come before
 * Activate, which subscribes to the events; PrimeStats fills lists and factors from the saved
 * values. Gold and clicks go by the handler's clock, heroes by their own time, which death sets
 * back.
 */
#include "game/battle/instrumentation/instrumentation_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/field_reader.h"
#include "game/defs/game_rule_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/rules/byarea/monster_changes_by_area.h"
#include "game/rules/game_rules.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

namespace
{

constexpr double dpsRegressionWindow = 600; // seconds; no rule changes it

// Keeps a single broken result from spoiling everything that is later multiplied by it.
Quad FiniteOr(Quad value, Quad fallback)
{
    return Quad::IsNaN(value) || Quad::IsInfinity(value) ? fallback : value;
}

// The gold that a monster is expected to drop, without the area's own factor. A monster drops at least 1 gold with that
// factor; where it is high, as in the first areas, far less than 1 may be expected without it.
Quad ExpectedGold(const MonsterDef& monster, const ActiveCampaignData& campaign)
{
    // The floor of 1 gold holds with the area's factor, so without it the floor is lower: a
    // multiplier of 4 gives 0.25. A multiplier below 1 doesn't raise it.
    Quad least = 1;
    const GameRules* const rules = campaign.CurrentRules();
    if (rules && rules->GoldMultiplierByArea)
        if (const GoldMultiplierByAreaInfo* change = rules->GoldMultiplierByArea->CurrentChange())
            least /= std::max(1.0, change->Multiplier);
    return Quad::Max(least, monster.Gold * campaign.GoldMultiplier());
}

}

// --- Measured values

std::optional<Quad> InstrumentationHandler::GetHeroInstrumentedOnlyDPS(HeroDef& hero, InstrumentedDPSType type) const
{
    const HeroMeasures* const measures = heroes.Find(&hero);
    const std::optional<Quad> dps = measures ? measures->DPS[static_cast<std::size_t>(type)] : std::nullopt;
    // No value means that nothing was measured, which differs from a measured 0. Negative and
    // non-finite results become 0.
    return dps ? std::optional(Quad::Max(0, FiniteOr(*dps, 0))) : std::nullopt;
}

Quad InstrumentationHandler::GetHeroAverageDPSMultOverBase(HeroDef& hero) const
{
    const HeroMeasures* const measures = heroes.Find(&hero);
    // Unmeasured heroes get 1, which leaves the base as it is.
    return measures ? Quad::Max(0, measures->DPSMultiplier.Value.value_or(1)) : 1;
}

Quad InstrumentationHandler::GetLatestAverageDamageMultiplier(HeroDef& hero) const
{
    const HeroMeasures* const measures = heroes.Find(&hero);
    // The limit applies only on reading; the stored and the saved factor may lie above it.
    return measures ? Quad::Min(settings.DamageMultiplierLimit, measures->DamageMultiplier.Value.value_or(1)) : 1;
}

double InstrumentationHandler::GetLatestAverageNumHits(HeroDef& hero) const
{
    const HeroMeasures* const measures = heroes.Find(&hero);
    return measures ? std::min(settings.HitsMultiplierLimit, static_cast<double>(measures->NumHits.Value.value_or(1)))
                    : 1;
}

Quad InstrumentationHandler::LatestAverageGoldMultiplier() const
{
    return Quad::Min(settings.GoldMultiplierLimit, goldMultiplier.Value.value_or(1));
}

Quad InstrumentationHandler::GetRecentDamage(Hero* hero, float seconds) const
{
    // A null hero is a valid key: MonsterDamaged keeps the damage of attacks without a hero under
    // it.
    const HeroMeasures* const measures = heroes.Find(hero ? &hero->Def() : nullptr);
    return measures ? measures->Actual.SumSince(TimeOf(*measures) - seconds) : 0;
}

Quad InstrumentationHandler::GetGoldGainedInWindow(double seconds, double& availableTime) const
{
    availableTime = now;
    return gold.SumSince(now - seconds);
}

Quad InstrumentationHandler::GetAverageFamiliarClickDamage(double seconds) const
{
    return clickDamage.AverageSince(now - seconds);
}

double InstrumentationHandler::GetAverageFamiliarClickRate(double seconds) const
{
    // 30 clicks within 60 seconds give 0.5. A window of zero or less gives 0 instead of a division
    // by zero.
    return seconds > 0 ? double(clickDamage.CountSince(now - seconds)) / seconds : 0;
}

// --- Life cycle

void InstrumentationHandler::ReadSettings()
{
    const GameRuleDef* const rule
        = OstvarsGameDataSet::Instance().GetGameRuleDefByRuleName("gold_instrumentation_params"_sym);
    // Without the rule, the settings stay as they are.
    if (!rule)
        return;
    // Starts from the defaults, so that nothing of an earlier reading remains.
    settings = {};
    const FieldReader read(rule->Rule);
    std::int32_t leastCount = 5;
    read("min_num_samples"_sym, leastCount);
    // A negative number is raised to 0 before the conversion, which would otherwise make it huge.
    settings.Limits.LeastCount = static_cast<std::size_t>(std::max(0, leastCount));
    read("sample_window_seconds"_sym, settings.Limits.Seconds);
    read("damage_properties_sample_time_seconds"_sym, settings.SampleTime);
    read("damage_properties_sample_size"_sym, settings.SampleSize);
    read("damage_properties_regression_window_seconds"_sym, settings.RegressionWindow);
    read("prime_events_window_size_seconds"_sym, settings.PrimeWindow);
    read("prime_events_interval_seconds"_sym, settings.PrimeInterval);
    read("spin_up_time_seconds"_sym, settings.SpinUpTime);
    read("damage_multiplier_limit"_sym, settings.DamageMultiplierLimit);
    read("hits_multiplier_limit"_sym, settings.HitsMultiplierLimit);
    read("gold_multiplier_limit"_sym, settings.GoldMultiplierLimit);
    read("area_change_cutoff_window_seconds"_sym, settings.AreaChangeCutoff);
    read("dps_update_time"_sym, settings.DPSUpdateTime);
    read("dps_average_time"_sym, settings.DPSAverageTime);
    read("instrumented_only_dps_update_time"_sym, settings.FilteredDPSUpdateTime);
}

void InstrumentationHandler::Setup(OstvarsGameController& of)
{
    controller = &of;
    ReadSettings();
}

void InstrumentationHandler::Activate()
{
    // A second call does nothing, or the handlers would be subscribed twice and each event counted
    // double.
    if (std::exchange(active, true))
        return;
    ActiveCampaignEventDispatcher& events = controller->ActiveCampaign().EventDispatcher();
    listen(events.InstrumentMonsterGoldGained, Bind<&InstrumentationHandler::GoldGained>(this));
    listen(events.InstrumentMonsterDamage, Bind<&InstrumentationHandler::MonsterDamaged>(this));
    listen(events.InstrumentFamiliarClickDamage, Bind<&InstrumentationHandler::FamiliarClicked>(this));
    listen(events.InstrumentHeroAttackEnded, Bind<&InstrumentationHandler::HeroAttackEnded>(this));
    listen(events.AreaChanged, Bind<&InstrumentationHandler::AreaChanged>(this));
    listen(events.AreaChangePreRestoreHeroes, Bind<&InstrumentationHandler::HeroesRestored>(this));
    listen(events.HeroKilled, Bind<&InstrumentationHandler::HeroKilled>(this));
    // Forgets the factors that the last Deactivate left standing. Values that PrimeStats had set
    // for gold, damage and hits before this point would be lost too; only DPSMultiplier stays.
    goldMultiplier.Value.reset();
    for (auto& [hero, measures] : heroes) {
        measures.DamageMultiplier.Value.reset();
        measures.NumHits.Value.reset();
        measures.DPS = {};
    }
    nextSample = now + settings.SampleTime;
    nextDPSSample = now + settings.DPSUpdateTime;
    // Fills the filtered values at once and sets the time for the next round; the other two
    // samplings wait a full interval.
    UpdateFilteredDPS();
}

// The factors stay as they were last.
void InstrumentationHandler::Deactivate()
{
    if (!std::exchange(active, false))
        return;
    // Ends the subscriptions that Activate made, so no samples arrive until it is called again.
    listen.Clear();
    since = never;
    for (SampleList* list : {&gold, &goldMultipliers, &goldMultiplier.Samples, &clickDamage})
        list->Clear();
    for (auto& [hero, measures] : heroes) {
        // Area changes from before no longer limit which samples count.
        measures.Since = measures.DPSSince = never;
        measures.DiedAt.reset();
        for (SampleList* list :
            {&measures.Attempted, &measures.Actual, &measures.Multipliers, &measures.Hits, &measures.AttackTotals,
                &measures.DamageMultiplier.Samples, &measures.NumHits.Samples, &measures.DPSMultiplier.Samples})
            list->Clear();
    }
}

void InstrumentationHandler::Update(double elapsed)
{
    // The clock goes on while inactive; only the sampling pauses.
    now += elapsed;
    if (!active)
        return;
    if (now >= nextSample) {
        // Counted from now and not from the planned time: if 5 seconds pass at once with an
        // interval of 1, one sample is taken instead of five in a row.
        nextSample = now + settings.SampleTime;
        SampleFactors();
    }
    if (now >= nextDPSSample) {
        nextDPSSample = now + settings.DPSUpdateTime;
        SampleDPSFactors();
    }
    if (now >= nextFilteredDPS)
        UpdateFilteredDPS();
}

std::vector<Hero*> InstrumentationHandler::PartyHeroes() const
{
    std::vector<Hero*> heroes = controller->GameInstance().HeroHandler().HeroesInInstance();
    // Escorts are left out here just as in the damage and attack events, so they get no factors.
    std::erase_if(heroes, [](const Hero* hero) { return hero->IsEscort(); });
    return heroes;
}

// The saved factors stand for the time before now. Those that were cleared are 0: they are unmeasured.
void InstrumentationHandler::PrimeStats()
{
    const UserInstanceStatHandler& saved = controller->GameInstance().StatHandler();
    const SampleList::Limits& limits = settings.Limits;
    // 0 stands for unmeasured and becomes the neutral 1.
    const Quad multiplierOfGold = saved.InstrumentedGoldMultiplier > 0 ? saved.InstrumentedGoldMultiplier : 1;
    goldMultiplier.Value = multiplierOfGold;
    // An old value would otherwise survive for heroes who have no saved one.
    for (auto& [hero, measures] : heroes)
        measures.DPSMultiplier.Value.reset();
    // The member pointer chooses which factor to fill. IDs without a definition and values of 0
    // are passed over, so those factors keep what they had.
    const auto take = [this](const auto& values, Factor HeroMeasures::* factor) {
        for (const auto& [id, value] : values)
            if (const HeroDef* const hero = OstvarsGameDataSet::Instance().GetHeroDefByID(id); hero && value > 0)
                (Measures(hero).*factor).Value = value;
    };
    // Also of heroes who aren't in the party yet
    take(saved.InstrumentedHeroDamageMultipliers, &HeroMeasures::DamageMultiplier);
    take(saved.InstrumentedHeroNumHits, &HeroMeasures::NumHits);
    take(saved.InstrumentedHeroDPSMult, &HeroMeasures::DPSMultiplier);
    // The loop below would never end with an interval of 0 or less.
    if (settings.PrimeInterval <= 0)
        return;
    // Goes from the oldest moment to the newest, so the samples come in the order of time. A
    // window of 60 with an interval of 20 gives samples 60, 40 and 20 seconds ago.
    for (double ago = settings.PrimeWindow; ago > 0; ago -= settings.PrimeInterval) {
        gold.Add(now - ago, 1, limits);
        goldMultipliers.Add(now - ago, multiplierOfGold, limits);
        goldMultiplier.Samples.Add(now - ago, multiplierOfGold, limits);
        for (Hero* hero : PartyHeroes()) {
            if (hero->Benched() || !hero->BaseAttack())
                continue;
            HeroMeasures& measures = Measures(&hero->Def());
            // Samples of heroes are dated in the hero's own time, as those from real events are.
            const double time = TimeOf(measures) - ago;
            const Quad multiplied = measures.DamageMultiplier.Value.value_or(1);
            const Quad hits = measures.NumHits.Value.value_or(1);
            measures.Multipliers.Add(time, multiplied, limits);
            measures.DamageMultiplier.Samples.Add(time, multiplied, limits);
            measures.Hits.Add(time, hits, limits);
            measures.NumHits.Samples.Add(time, hits, limits);
            if (const Quad* const multiplier = saved.InstrumentedHeroDPSMult.Find(hero->Def().ID)) {
                // The damage of one interval at the saved rate: a factor of 2, a base of 100 per
                // second and an interval of 5 seconds give 1000. Summed over the window, this
                // yields the saved rate again.
                const Quad damage = *multiplier * hero->BaseAttackDPS() * settings.PrimeInterval;
                measures.Attempted.Add(time, damage, limits);
                measures.Actual.Add(time, damage, limits);
            }
        }
    }
}

// --- Events of the battle

void InstrumentationHandler::GoldGained(ActiveCampaignData& campaign, MonsterDef& monster, Quad amount)
{
    if (monster.Gold <= 0)
        return;
    gold.Add(now, amount, settings.Limits);
    // 30 gold from a monster that was expected to drop 20 is a sample of 1.5.
    goldMultipliers.Add(now, amount / ExpectedGold(monster, campaign), settings.Limits);
}

void InstrumentationHandler::MonsterDamaged(
    ActiveCampaignData&, Quad attempted, Quad actual, Hero* hero, HeroAttackInstance* attack)
{
    const AttackDef* const definition = attack ? attack->OriginalAttackDef() : nullptr;
    // Only damage from an attack that isn't an ultimate counts. The hero may be null; the escort
    // check applies only if there is one.
    if (!definition || definition->IsUltimate() || (hero && hero->IsEscort()))
        return;
    HeroMeasures& measures = Measures(hero ? &hero->Def() : nullptr);
    const double time = TimeOf(measures);
    measures.Attempted.Add(time, attempted, settings.Limits);
    measures.Actual.Add(time, actual, settings.Limits);
    const Quad base = attack->OriginalBaseAttackDamage();
    // 500 attempted over a base of 200 gives 2.5. Without a base, attempted damage of 1 or more
    // counts as exactly 1, and less than that counts as itself, so there is no division by zero.
    measures.Multipliers.Add(time, attempted / (base != 0 ? base : Quad::Max(1, attempted)), settings.Limits);
}

void InstrumentationHandler::FamiliarClicked(ActiveCampaignData&, Quad, Quad actual)
{
    clickDamage.Add(now, actual, settings.Limits);
}

void InstrumentationHandler::HeroAttackEnded(ActiveCampaignData& campaign, Hero& hero, HeroAttackInstance& attack)
{
    const AttackDef* const definition = attack.OriginalAttackDef();
    // Stricter than for damage: attacks that aren't regular hero attacks would distort the hits
    // and the time between attacks.
    if (!definition || definition->IsUltimate() || hero.IsEscort() || !attack.IsRegularHeroAttack())
        return;
    HeroMeasures& measures = Measures(&hero.Def());
    const double time = TimeOf(measures);
    measures.Hits.Add(time, attack.TotalHits(), settings.Limits);
    const Quad total = hero.GetAndClearTotalRunningDamage();
    SampleList& totals = measures.AttackTotals;
    totals.Add(time, total, settings.Limits);

    const double cooldown = hero.BaseAttack() ? hero.BaseAttack()->CooldownTime() : 0;
    constexpr std::size_t mostAttacks = 25;
    // At least 1, because a total was added just above; this keeps count - 1 below from wrapping
    // around.
    const std::size_t count = std::min(mostAttacks, totals.Count());
    Quad sum = 0;
    for (std::size_t i = 0; i < count; ++i)
        sum += totals.Newest(i).Value;
    // With more than 25 totals, the time runs from the one before the oldest that is summed, so 25
    // attacks cover 25 gaps. With fewer, the gap before the first is unknown and the cooldown
    // stands in for it: attacks at 10, 15 and 20 with a cooldown of 5 make 20 - 10 + 5 = 15
    // seconds for three.
    const double seconds
        = totals.Count() > count ? time - totals.Newest(count).Time : time - totals.Newest(count - 1).Time + cooldown;
    if (seconds > 0)
        measures.DPS[std::size_t(InstrumentedDPSType::PlainAvg)] = sum / seconds;
    if (cooldown > 0) {
        std::optional<Quad>& lowPass = measures.DPS[std::size_t(InstrumentedDPSType::LowPass)];
        // Each attack moves the value a tenth of the way: from 100, an attack worth 200 per second
        // leads to 110. The first attack sets it directly.
        lowPass = lowPass ? *lowPass * 0.9 + total / cooldown * 0.1 : total / cooldown;
    }
    if (controller->Inited())
        campaign.CheckAveragedDPSUpdate();
}

void InstrumentationHandler::HeroKilled(ActiveCampaignData& campaign, Hero& hero)
{
    HeroMeasures& measures = Measures(&hero.Def());
    // Noted in the hero's own time, because HeroesRestored sets that time back to this moment.
    measures.DiedAt = TimeOf(measures);
    campaign.CheckAveragedDPSUpdate();
}

// The time that heroes lay dead doesn't lower their rates.
void InstrumentationHandler::HeroesRestored()
{
    for (const Hero* hero : PartyHeroes()) {
        HeroMeasures* const measures = heroes.Find(&hero->Def());
        // This has to run while the dead are still dead: whoever is alive by now is passed over
        // and keeps the time as it ran.
        if (!measures || !measures->DiedAt || hero->Alive())
            continue;
        const double died = *measures->DiedAt;
        // Set anew rather than added to, since the moment of death is already in the hero's own
        // time: with now at 500 and death at 440 it is 60.
        measures->TimeDead = now - died;
        // The hero's time returns to the moment of death, so a start that an area change had set
        // later would lie in the future and shut out new samples.
        measures->Since = std::min(measures->Since, died);
        measures->DPSSince = std::min(measures->DPSSince, died);
        for (SampleList* list :
            {&measures->Attempted, &measures->Actual, &measures->Multipliers, &measures->Hits, &measures->AttackTotals,
                &measures->DamageMultiplier.Samples, &measures->NumHits.Samples, &measures->DPSMultiplier.Samples})
            list->RollBack(died, settings.Limits);
    }
    // Also for heroes who were passed over above; a death that is left noted would set back their
    // time at a later restoration.
    for (auto& [hero, measures] : heroes)
        measures.DiedAt.reset();
}

void InstrumentationHandler::AreaChanged()
{
    // Samples from shortly before the change still count: at 300 with a cutoff of 10, those since
    // 290.
    since = now - settings.AreaChangeCutoff;
    for (auto& [hero, measures] : heroes) {
        // The trend of damage per second starts at the change itself, without the margin that the
        // samples get.
        measures.DPSSince = TimeOf(measures);
        measures.Since = measures.DPSSince - settings.AreaChangeCutoff;
    }
    controller->ActiveCampaign().CheckAveragedDPSUpdate();
}

// --- Factors

bool InstrumentationHandler::TakeSample(Factor& factor, Quad sample, double time, double since, Bounds bounds)
{
    // The sample joins the list first, so the trend already includes it.
    factor.Samples.Add(time, sample, settings.Limits);
    // The trend looks back as far as the window allows, but not past the given start: at 1000 with
    // a window of 300 and a start of 900, it uses what came since 900. If there is no trend, the
    // factor keeps its last value.
    if (const std::optional<Quad> trend = factor.Samples.TrendAt(time, std::max(since, time - bounds.Window)))
        factor.Value = Quad::Max(bounds.Least, FiniteOr(*trend, bounds.Fallback));
    // True if the value may be saved. During the spin-up time the factor is already in use, but
    // the saved one isn't overwritten by it.
    return factor.Value && time > settings.SpinUpTime;
}

void InstrumentationHandler::SampleFactors()
{
    UserInstanceStatHandler& saved = controller->GameInstance().StatHandler();
    const auto size = static_cast<std::size_t>(std::max(0, settings.SampleSize));
    for (auto& [hero, measures] : heroes) {
        // The entry for damage without a hero has no ID to save under.
        if (!hero)
            continue;
        const double time = TimeOf(measures);
        // Samples grow old even if no new ones arrive, so they are dropped here before averaging.
        measures.Multipliers.ForgetOld(time, settings.Limits);
        measures.Hits.ForgetOld(time, settings.Limits);
        // Without samples since the area change there is nothing to average, and the factor stays
        // as it was. The order of the conditions matters, since TakeSample changes the factor.
        if (measures.Multipliers.CountSince(measures.Since) > 0
            && TakeSample(measures.DamageMultiplier, measures.Multipliers.AverageOfNewest(size, measures.Since), time,
                measures.Since, {0.1, 1, settings.RegressionWindow}))
            saved.InstrumentedHeroDamageMultipliers[hero->ID] = *measures.DamageMultiplier.Value;
        if (measures.Hits.CountSince(measures.Since) > 0
            && TakeSample(measures.NumHits, measures.Hits.AverageOfNewest(size, measures.Since), time, measures.Since,
                {1, 1, settings.RegressionWindow}))
            saved.InstrumentedHeroNumHits[hero->ID] = static_cast<double>(*measures.NumHits.Value);
    }
    goldMultipliers.ForgetOld(now, settings.Limits);
    if (goldMultipliers.CountSince(since) > 0
        && TakeSample(goldMultiplier, goldMultipliers.AverageOfNewest(size, since), now, since,
            {0.1, 1, settings.RegressionWindow}))
        saved.InstrumentedGoldMultiplier = *goldMultiplier.Value;
}

Quad InstrumentationHandler::DamagePerSecond(const HeroMeasures& measures, Quad base) const
{
    // Rates the attempted damage, not the actual, within the averaging time and not before the
    // hero's start.
    return measures.Attempted.PerSecond(
        {.Now = TimeOf(measures), .Seconds = settings.DPSAverageTime, .Since = measures.Since}, base);
}

void InstrumentationHandler::SampleDPSFactors()
{
    for (Hero* hero : PartyHeroes()) {
        HeroMeasures& measures = Measures(&hero->Def());
        const Quad base = hero->BaseAttackDPS();
        // 300 per second over a base of 200 gives 1.5. Without a base the factor is 1, which
        // avoids a division by zero.
        const Quad factor = base != 0 ? DamagePerSecond(measures, base) / base : 1;
        if (TakeSample(measures.DPSMultiplier, factor, TimeOf(measures), measures.DPSSince,
                {0.00001, 0.01, dpsRegressionWindow}))
            controller->GameInstance().StatHandler().InstrumentedHeroDPSMult[hero->Def().ID]
                = *measures.DPSMultiplier.Value;
    }
}

void InstrumentationHandler::UpdateFilteredDPS()
{
    nextFilteredDPS = now + settings.FilteredDPSUpdateTime;
    for (Hero* hero : PartyHeroes()) {
        HeroMeasures& measures = Measures(&hero->Def());
        // Stored directly, without trend or lower bound; the getter turns negative and non-finite
        // values into 0. A hero under another controller is rated with a base of 0.
        measures.DPS[std::size_t(InstrumentedDPSType::FilteredAvg)]
            = DamagePerSecond(measures, hero->Controller() == controller ? hero->BaseAttackDPS() : 0);
    }
}

}
