#pragma once

#include "engine/display/node/display_tree.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

// His abilities in a column.
class ConsoleHeroInfoStatsDisplay : public engine::Drawable
{
public:
    void Init(Hero& hero, bool inEventDialog = false);
    void Layout(std::int32_t width, std::int32_t height, float scale);
};

}
