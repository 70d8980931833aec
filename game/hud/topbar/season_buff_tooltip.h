#pragma once

#include "engine/display/node/display_tree.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

class SeasonBuffTooltip : public engine::Drawable
{
public:
    void Init(std::span<std::int32_t const> seasonBuffIDs, OstvarsGameController* controller);
};

}
