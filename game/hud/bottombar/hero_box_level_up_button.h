#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"
#include "game/rules/forward.h"

namespace game
{

class HeroBoxLevelUpButton : public engine::Drawable
{
public:
    static std::int32_t GetMaxAmountOfLevels(
        GameRules&, std::int32_t amount, Quad gold, Callback<Quad(std::int32_t levels, GameRules&)> cost);
};

}
