#pragma once

#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

// The costs and gains of buying levels, from Hero::GetLevelUpInformation.
// Nothing in the game makes one yet.
class LevelUpProperties : public base::Object
{
public:
    explicit LevelUpProperties(Hero&);
    Hero& GetHero();

    std::int32_t NumLevels = 0; // levels that the gold suffices for
    std::int32_t FinalLevel = 0;
    Quad Cost;
    Quad NextLevelCost;
    Quad ClickDamageIncrease;
    Quad BaseClickDamageIncrease;
    Quad DPSIncrease;
    Quad BaseDPSIncrease;
    double HPIncrease = 0;
    bool CanAfford = false;
    bool NeedsAdvancedStatsUpdate = true; // the increases are old
    std::int32_t LastAdvancedStatsNumLevels = -1; // these two: for which levels they were computed
    std::int32_t LastAdvancedStatsFinalLevel = -1;

private:
    Hero& hero;
};

}
