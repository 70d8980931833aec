/*
 * Pairs a symbol with the familiar ids filed under it.
 */
#pragma once

#include "game/names.h"

namespace game
{

struct FamiliarSet {
    Symbol FamiliarType;
    std::vector<std::int32_t> FamiliarList;
};

}
