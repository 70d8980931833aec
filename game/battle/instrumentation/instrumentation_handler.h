#pragma once

#include "base/subscriptions.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/battle/instrumentation/sample_list.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

enum class InstrumentedDPSType { FilteredAvg, PlainAvg, LowPass };

// Measures a party's damage and gold. Another class than engine::InstrumentationHandler.
//
// Three factors can't be told from the definitions: damage of a hit over its base damage, monsters hit by an attack,
// and gold of a kill over the expected gold. They make the estimates of idle gold and of a catch-up. They are saved
// with the party's statistics, and measuring goes on from there. Owned by the campaign data.
class InstrumentationHandler : public base::Object
{
public:
    std::optional<Quad> GetHeroInstrumentedOnlyDPS(HeroDef&, InstrumentedDPSType) const; // none: not measured yet
    // 1 while unmeasured
    Quad GetHeroAverageDPSMultOverBase(HeroDef&) const;
    Quad GetLatestAverageDamageMultiplier(HeroDef&) const;
    double GetLatestAverageNumHits(HeroDef&) const;
    Quad LatestAverageGoldMultiplier() const;

    Quad GetRecentDamage(Hero*, float seconds) const; // none: what no hero did
    Quad GetGoldGainedInWindow(double seconds, double& availableTime) const;
    Quad GetAverageFamiliarClickDamage(double seconds) const;
    double GetAverageFamiliarClickRate(double seconds) const;

    void Setup(OstvarsGameController&);
    void Activate();
    void PrimeStats(); // continues with the saved factors
    void Update(double elapsed); // while the party's timers run
    void Deactivate();
    bool Active() const { return active; }

private:
    // From the rule "gold_instrumentation_params". Times are seconds.
    struct Settings {
        SampleList::Limits Limits;
        double SampleTime = 5;
        std::int32_t SampleSize = 100;
        double RegressionWindow = 600;
        double PrimeWindow = 240;
        double PrimeInterval = 30;
        double SpinUpTime = 120;
        double DamageMultiplierLimit = 100000;
        double HitsMultiplierLimit = 1000;
        double GoldMultiplierLimit = 10000;
        double AreaChangeCutoff = 30;
        double DPSUpdateTime = 15;
        double DPSAverageTime = 120;
        double FilteredDPSUpdateTime = 5;
    };
    // A factor that is sampled now and then; its trend counts.
    struct Factor {
        SampleList Samples;
        std::optional<Quad> Value;
    };
    struct HeroMeasures {
        double TimeDead = 0; // the hero's clock stands still meanwhile
        std::optional<double> DiedAt; // by its clock
        double Since = never; // what came before doesn't count, since an area has changed
        double DPSSince = never;
        SampleList Attempted; // damage of each hit
        SampleList Actual;
        SampleList Multipliers;
        SampleList Hits; // of each attack
        SampleList AttackTotals;
        Factor DamageMultiplier;
        Factor NumHits;
        Factor DPSMultiplier;
        std::array<std::optional<Quad>, 3> DPS; // by InstrumentedDPSType
    };
    static constexpr double never = -std::numeric_limits<double>::infinity();

    void ReadSettings();
    HeroMeasures& Measures(const HeroDef* hero) { return heroes[hero]; } // none: damage that no hero did
    double TimeOf(const HeroMeasures& hero) const { return now - hero.TimeDead; }
    std::vector<Hero*> PartyHeroes() const;

    void GoldGained(ActiveCampaignData&, MonsterDef&, Quad amount);
    void MonsterDamaged(ActiveCampaignData&, Quad attempted, Quad actual, Hero*, HeroAttackInstance*);
    void FamiliarClicked(ActiveCampaignData&, Quad attempted, Quad actual);
    void HeroAttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void HeroKilled(ActiveCampaignData&, Hero&);
    void HeroesRestored();
    void AreaChanged();

    void SampleFactors();
    void SampleDPSFactors();
    void UpdateFilteredDPS();
    Quad DamagePerSecond(const HeroMeasures&, Quad base) const;
    struct Bounds {
        double Least;
        double Fallback;
        double Window; // seconds before now that make the trend
    };
    bool TakeSample(Factor&, Quad sample, double time, double since, Bounds); // whether the result is to be saved

    OstvarsGameController* controller = nullptr;
    Settings settings;
    bool active = false;
    base::Subscriptions listen;
    double now = 0; // measured time
    double nextSample = 0, nextDPSSample = 0, nextFilteredDPS = 0;
    Dictionary<const HeroDef*, HeroMeasures> heroes;
    double since = never;
    SampleList gold;
    SampleList goldMultipliers;
    Factor goldMultiplier;
    SampleList clickDamage;
};

}
