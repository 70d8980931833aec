#pragma once

#include "game/dialogs/hero/ability_stat_display.h"
#include "game/dialogs/hero/hero_info_stats_box.h"

namespace game
{

// A hero's ability scores in a column.
class HeroInfoStatsDisplay : public AbilityStatDisplay<HeroInfoStatsBox>
{
public:
    static constexpr std::int32_t BoxHeight = 55;

    HeroInfoStatsDisplay();
    void Layout(std::int32_t height); // −1: as close as they can stand
};

}
