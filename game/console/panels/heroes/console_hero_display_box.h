#pragma once

#include "engine/display/node/display_tree.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

// Who a hero is, with his health.
class ConsoleHeroDisplayBox : public engine::Drawable
{
public:
    void Init(Hero& hero, bool inEventDialog = false);
    void Layout(std::int32_t width, std::int32_t height, float scale);
};

}
