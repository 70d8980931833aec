#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

class FormationSaveMenu : public engine::Drawable
{
public:
    void LoadFormation(std::int32_t favourite); // 1 … 3
};

}
