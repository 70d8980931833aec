#pragma once

#include "game/console/panels/heroes/console_hero_info_stats_box.h"
#include "game/dialogs/hero/ability_stat_display.h"

namespace game
{

// A hero's ability scores in a column. In events the last place, that of their sum, stays empty.
class ConsoleHeroInfoStatsDisplay : public AbilityStatDisplay<ConsoleHeroInfoStatsBox>
{
public:
    void Init(Hero& hero, bool inEventDialog = false);
    void Layout(std::int32_t width, std::int32_t height, float scale); // the scale is that of its texts
};

}
