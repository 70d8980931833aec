#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

class ConsoleUltimateItem;

class ConsoleUltimateDisplay : public engine::Drawable
{
public:
    ConsoleUltimateItem* GetHeroUltimate(std::int32_t heroID) const;
};

}
