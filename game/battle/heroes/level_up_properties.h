#pragma once

#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

class LevelUpProperties : public base::Object
{
public:
    explicit LevelUpProperties(Hero&);
    Hero& GetHero();
    std::int32_t NumLevels = 0;
    std::int32_t FinalLevel = 0;
    Quad Cost;
    Quad NextLevelCost;
    Quad ClickDamageIncrease;
    Quad BaseClickDamageIncrease;
    Quad DPSIncrease;
    Quad BaseDPSIncrease;
    double HPIncrease = 0;
    bool CanAfford = false;
    bool NeedsAdvancedStatsUpdate = false;
    std::int32_t LastAdvancedStatsNumLevels = 0;
    std::int32_t LastAdvancedStatsFinalLevel = 0; // -1 at first

private:
    Hero& hero;
};

}
