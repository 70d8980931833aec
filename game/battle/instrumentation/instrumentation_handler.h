#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

enum class InstrumentedDPSType { FilteredAvg, PlainAvg, LowPass };

// Measures a party's damage and gold; a part of the campaign data. Another class than engine::InstrumentationHandler.
class InstrumentationHandler : public base::Object
{
public:
    std::optional<Quad> GetHeroInstrumentedOnlyDPS(HeroDef&, InstrumentedDPSType) const; // none: not measured yet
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
    void PrimeStats();
    void Update(double elapsed);
    void Deactivate();
    bool Active() const;
};

}
