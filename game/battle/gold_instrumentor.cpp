/*
 * Samples gold, damage, hits and kills of a battle and turns them into averages and a table of
 * tab-separated text. Activate() subscribes to the campaign's events, whose handlers add the
 * samples; the averages look at the newest of them. GetData() writes a header line and then the
 * stored rows. Both walk the same heroes and the same column table, which keeps the columns in
 * line.
 */
#include "game/battle/gold_instrumentor.h"

#include "base/number.h"
#include "base/text.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster_damage.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

namespace
{

constexpr std::string_view scientific = "#.00e00";

// Describes one column per hero. The pointer to member lets the header and the values share one
// table, so a new entry appears in both.
struct HeroColumn {
    std::string_view title;
    double InstrumentedData::HeroRates::* value;
    std::string_view pattern;
};

constexpr HeroColumn heroColumns[] = {
    {"Attack DPS", &InstrumentedData::HeroRates::AttackDPS, scientific},
    {"Damage (total) Avg", &InstrumentedData::HeroRates::TotalDamageAvg, scientific},
    {"Sampled Dmg Mult", &InstrumentedData::HeroRates::SampledMultiplier, "#.00"},
    {"Sampled Num Hits", &InstrumentedData::HeroRates::SampledNumHits, "#.00"},
    {"Calculated Kills Rate", &InstrumentedData::HeroRates::KillRate, "#.0000"},
    {"Num Kills Avg", &InstrumentedData::HeroRates::Kills, "#.0000"},
};

// Ultimates and attacks without an original definition are left out of the damage and hit samples.
bool IsMeasured(const HeroAttackInstance& attack)
{
    const AttackDef* const def = attack.OriginalAttackDef();
    return def && !def->IsUltimate();
}

}

std::string InstrumentedData::OutputHeaders(const ActiveCampaignData& campaign)
{
    // Must stay in step with the list in OutputColumns(): eleven titles here, eleven values there.
    std::vector<std::string> titles{"Time", "Event", "Calculated Idle Area", "Area", "Calculated Kill Rate (smoothed)",
        "Kill Avg", "Calculated Gold Rate", "Calculated Gold Rate V2", "Gold Avg", "Attack DPS", "Damage (total) Avg"};
    for (const Hero* const hero : campaign.GameInstance().HeroHandler().HeroesInInstance())
        if (!hero->Benched())
            for (const HeroColumn& column : heroColumns)
                titles.push_back(base::Concat("[", hero->Def().Name(), "] ", column.title));
    return base::Join(titles, "\t");
}

std::string InstrumentedData::OutputColumns(const ActiveCampaignData& campaign) const
{
    using base::FormatNumber;
    std::vector<std::string> texts{FormatNumber(Time, "#.00"), EventName, base::Concat(IdleArea), base::Concat(Area),
        base::Concat(KillRateSmoothed), base::Concat(KillAvg), FormatNumber(GoldRate, scientific),
        FormatNumber(GoldRateV2, scientific), FormatNumber(GoldAvg, scientific), FormatNumber(DPS, scientific),
        FormatNumber(TotalDamageAvg, scientific)};
    // Benched heroes are skipped as in the header. The columns follow the formation at the time of
    // output, not the one at the time of the row.
    for (const Hero* const hero : campaign.GameInstance().HeroHandler().HeroesInInstance())
        if (!hero->Benched()) {
            const HeroRates rates = ByHero.Get(hero->Def().ID);
            for (const HeroColumn& column : heroColumns)
                texts.push_back(FormatNumber(rates.*column.value, column.pattern));
        }
    return base::Join(texts, "\t");
}

void GoldInstrumentor::Activate()
{
    // A second call must not subscribe again, as samples would then count double.
    if (active)
        return;
    active = true;
    startTime = currentTime;
    ActiveCampaignEventDispatcher& events = campaign.EventDispatcher();
    listen(events.InstrumentMonsterGoldGained, Bind<&GoldInstrumentor::GoldWasGained>(this));
    listen(events.InstrumentMonsterDamage, Bind<&GoldInstrumentor::MonsterDamaged>(this));
    listen(events.InstrumentHeroAttackEnded, Bind<&GoldInstrumentor::HeroAttackEnded>(this));
    listen(events.MonsterKilledPreDeactivate, Bind<&GoldInstrumentor::MonsterKilled>(this));
}

void GoldInstrumentor::Deactivate()
{
    if (!active)
        return;
    active = false;
    // The rows go, but the samples stay; the new startTime keeps them out of the averages per
    // second after the next activation.
    Rows.clear();
    listen.Clear();
}

void GoldInstrumentor::AddKillRate()
{
    if (AreaLevel* const area = campaign.CurrentArea())
        Add(KillRate, campaign.CalculateKillsPerSecondModified(*area));
}

// --- Averages

double GoldInstrumentor::GetAveragePerSecond(const Samples& samples, double lastSeconds) const
{
    // Samples of an earlier activation don't count.
    const double seconds = std::min(lastSeconds, currentTime - startTime);
    // Right after activation there is no time to average over, and the division below would be by
    // zero.
    if (seconds <= 0)
        return 0;
    double sum = 0;
    // Goes back from the newest sample and stops at the first that is too old, so samples must be
    // in order of time. With 5 seconds since activation and 10 asked for, values of 20 and 30 give
    // 50 / 5 = 10.
    for (auto sample = samples.rbegin(); sample != samples.rend() && currentTime - sample->Time <= seconds; ++sample)
        sum += static_cast<double>(sample->Value);
    return sum / seconds;
}

// Averages the last count samples, whatever their age. With discardTop the largest is left out
// once: 2, 9 and 4 give (15 - 9) / 2 = 3 instead of 5. A single sample is kept, since nothing
// would be left to divide by.
double GoldInstrumentor::GetAverageDiscardingTop(const Samples& samples, std::int32_t count, bool discardTop)
{
    if (samples.empty() || count <= 0)
        return 0;
    const std::size_t taken = std::min(samples.size(), static_cast<std::size_t>(count));
    double sum = 0;
    double most = 0;
    for (std::size_t i = samples.size() - taken; i < samples.size(); ++i) {
        const auto value = static_cast<double>(samples[i].Value);
        sum += value;
        most = std::max(most, value);
    }
    if (discardTop && taken > 1)
        return (sum - most) / static_cast<double>(taken - 1);
    return sum / static_cast<double>(taken);
}

std::string GoldInstrumentor::GetData() const
{
    std::vector<std::string> lines{InstrumentedData::OutputHeaders(campaign)};
    for (const InstrumentedData& row : Rows)
        lines.push_back(row.OutputColumns(campaign));
    return base::Join(lines, "\n");
}

// --- Events of the battle

void GoldInstrumentor::GoldWasGained(ActiveCampaignData&, MonsterDef&, Quad gold)
{
    Add(GoldGained, gold);
}

void GoldInstrumentor::MonsterDamaged(
    ActiveCampaignData&, Quad attempted, Quad actual, Hero* hero, HeroAttackInstance* attack)
{
    if (!attack || !IsMeasured(*attack))
        return;
    Add(TotalDamage, attempted);
    Add(RealDamage, actual);
    // The totals above include damage without a hero, which is also kept apart.
    if (!hero) {
        Add(TotalDamageNoHero, attempted);
        Add(RealDamageNoHero, actual);
        return;
    }
    const std::int32_t id = hero->Def().ID;
    const Quad usual = hero->AttackDamage(*attack->OriginalAttackDef());
    Add(TotalDamageByHero[id], attempted);
    Add(RealDamageByHero[id], actual);
    // An attempt of 300 with a usual damage of 100 gives 3. Usual damage of 1 or less counts as 1,
    // which also avoids a division by zero.
    Add(DamageMultiplierByHero[id], attempted / (usual > 1 ? usual : Quad(1)));
}

void GoldInstrumentor::HeroAttackEnded(ActiveCampaignData&, Hero& hero, HeroAttackInstance& attack)
{
    if (IsMeasured(attack))
        Add(MonstersHitByHero[hero.Def().ID], attack.TotalHits());
}

void GoldInstrumentor::MonsterKilled(ActiveCampaignData&, Monster&, const LastHitInfo& blow)
{
    // Kills by ultimates count here too, unlike their damage, and a kill without a hero goes into
    // the total alone.
    Add(MonstersKilled, 1);
    if (blow.Hero)
        Add(KillsByHero[blow.Hero->Def().ID], 1);
}

}
