#pragma once

#include "game/names.h"

namespace game
{

// A condition, action or place of the tutorial's table: "hero_level,5,20".
struct NameAndParams {
    Symbol Name;
    std::vector<std::string> Params;

    static NameAndParams Parse(std::string_view text);
    // 0 for parameters that are missing or no numbers.
    std::int32_t Int(std::size_t place) const { return std::int32_t(Number(place)); }
    double Number(std::size_t place) const;
    std::string_view Text(std::size_t place) const;
};

}
