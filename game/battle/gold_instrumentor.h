#pragma once

#include "base/subscriptions.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// One row of a balance report, filled by the measuring code.
struct InstrumentedData {
    struct HeroRates {
        double AttackDPS = 0;
        double TotalDamageAvg = 0;
        double SampledMultiplier = 0;
        double SampledNumHits = 0;
        double KillRate = 0;
        double Kills = 0;
    };

    double Time = 0;
    std::string EventName;
    std::int32_t Area = 0;
    std::int32_t IdleArea = 0;
    double KillRateSmoothed = 0;
    double KillAvg = 0;
    double GoldRate = 0;
    double GoldRateV2 = 0;
    double GoldAvg = 0;
    double DPS = 0;
    double TotalDamageAvg = 0;
    Dictionary<std::int32_t, HeroRates> ByHero; // by the ids of their definitions

    // Separated by tabs; each fielded hero has columns of its own.
    static std::string OutputHeaders(const ActiveCampaignData&);
    std::string OutputColumns(const ActiveCampaignData&) const;
};

// Records a party's gold, damage and kills to balance the game. Its owner advances the clock with TimeElapsed.
// Nothing in the game makes one yet.
class GoldInstrumentor : public base::Object
{
public:
    struct Sample {
        double Time = 0;
        Quad Value;
    };
    using Samples = std::vector<Sample>;
    using SamplesByHero = Dictionary<std::int32_t, Samples>; // by the ids of their definitions

    explicit GoldInstrumentor(ActiveCampaignData& campaign) : campaign(campaign) { }

    void Activate();
    void Deactivate(); // keeps the samples, not the rows
    bool Active() const { return active; }
    void TimeElapsed(double seconds) { currentTime += seconds; }
    double CurrentTime() const { return currentTime; }
    void AddKillRate(); // samples the estimate for the current area

    // Over the last seconds, or since the start if that is later. 0 when no time has passed.
    double GetAveragePerSecond(const Samples&, double lastSeconds) const;
    // The average of the newest samples, if wanted without the largest one.
    static double GetAverageDiscardingTop(const Samples&, std::int32_t count, bool discardTop);
    std::string GetData() const; // the report: headers and rows

    std::vector<InstrumentedData> Rows;
    Samples GoldGained;
    Samples KillRate;
    Samples MonstersKilled;
    Samples TotalDamage; // attempted
    Samples RealDamage; // dealt
    Samples TotalDamageNoHero;
    Samples RealDamageNoHero;
    SamplesByHero TotalDamageByHero;
    SamplesByHero RealDamageByHero;
    SamplesByHero DamageMultiplierByHero; // attempted, over the attack's usual damage
    SamplesByHero MonstersHitByHero; // for each attack
    SamplesByHero KillsByHero;

private:
    void Add(Samples& samples, Quad value) { samples.push_back({currentTime, value}); }
    void GoldWasGained(ActiveCampaignData&, MonsterDef&, Quad gold);
    void MonsterDamaged(ActiveCampaignData&, Quad attempted, Quad actual, Hero*, HeroAttackInstance*);
    void HeroAttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void MonsterKilled(ActiveCampaignData&, Monster&, const LastHitInfo&);

    ActiveCampaignData& campaign;
    base::Subscriptions listen;
    double currentTime = 0;
    double startTime = 0;
    bool active = false;
};

}
