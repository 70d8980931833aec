/*
 * Joins a tag expression with separate three-way flags for bosses and boss levels; two such
 * settings are equal if all fields are.
 */
#pragma once

#include "game/names.h"
#include "game/rules/byarea/added_property_control_flag.h"

namespace game
{

// Which monsters get properties.
struct AddedPropertyFlags {
    std::string TagExpr;
    AddedPropertyControlFlag AffectsBosses = AddedPropertyControlFlag::False;
    AddedPropertyControlFlag BossLevels = AddedPropertyControlFlag::False;
    bool operator==(const AddedPropertyFlags&) const = default;
};

}
