#pragma once

#include "game/names.h"

namespace game
{

// A condition, action or place of the tutorial's table: "hero_level,5,20".
struct NameAndParams {
    Symbol Name;
    std::vector<std::string> Params;
};

}
