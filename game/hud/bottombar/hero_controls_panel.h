#pragma once

#include "engine/display/node/display_tree.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

class HeroControlsPanel : public engine::Drawable
{
public:
    void Init(Hero*, bool dragging);
    void Layout(std::int32_t width, std::int32_t height); // on consoles
};

}
