/*
 * Spreads the stat boxes evenly down a column.
 */
#include "game/dialogs/hero/hero_info_stats_display.h"

namespace game
{

HeroInfoStatsDisplay::HeroInfoStatsDisplay()
{
    Layout(-1);
}

void HeroInfoStatsDisplay::Layout(std::int32_t height)
{
    constexpr std::int32_t least = 321, natural = 325;
    // Height 345 gives 55 + 20 / 5 = 59; 321 gives 55, since -4 / 5 truncates to 0.
    const std::int32_t step = BoxHeight + (height >= least ? (height - natural) / 5 : 0);
    std::int32_t y = 0;
    for (const Box& box : Boxes())
        box.node->SetY(float(std::exchange(y, y + step)));
}

}
