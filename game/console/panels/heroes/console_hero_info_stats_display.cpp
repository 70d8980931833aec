/*
 * Stacks the ability boxes in one column of equal heights, with gaps between them and sizes
 * divided by the scale that is set on the whole.
 */
#include "game/console/panels/heroes/console_hero_info_stats_display.h"

namespace game
{

void ConsoleHeroInfoStatsDisplay::Init(Hero& hero, bool inEventDialog)
{
    AbilityStatDisplay::Init(hero, inEventDialog);
}

void ConsoleHeroInfoStatsDisplay::Layout(std::int32_t width, std::int32_t height, float scale)
{
    constexpr float gap = 10;
    SetScale(scale);
    const std::vector<ConsoleHeroInfoStatsBox*> boxes = Stats();
    // One gap is added because the last box has none after it: a height of 590 at scale 1 with six
    // boxes gives steps of 100 and boxes of 90.
    const float step = (float(height) / scale + gap) / float(boxes.size());
    float y = 0;
    for (ConsoleHeroInfoStatsBox* const box : boxes) {
        box->Layout(float(width) / scale, std::floor(step - gap));
        box->SetY(std::exchange(y, y + step));
    }
}

}
