/*
 * Pairs an ID with a three-way flag for boss levels; two such settings are equal if both fields
 * are.
 */
#pragma once

#include "game/names.h"
#include "game/rules/byarea/added_property_control_flag.h"

namespace game
{

// Which monsters get properties.
struct AddedPropertyByIDFlags {
    std::int32_t ID = 0;
    AddedPropertyControlFlag BossLevels = AddedPropertyControlFlag::False;
    bool operator==(const AddedPropertyByIDFlags&) const = default;
};

}
