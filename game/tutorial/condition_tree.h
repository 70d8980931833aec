#pragma once

#include "game/tutorial/name_and_params.h"

namespace game
{

// When a step of the tutorial begins, ends or is left out:
//
//     ["hero_level,1001,5", {"or": ["tutorial_closed", "!gold,1000"]}]
struct ConditionTree {
    enum class Kind { Leaf, And, Or, Not };
    Kind Is = Kind::Leaf;
    NameAndParams Leaf;
    std::vector<ConditionTree> Children; // Not has one

    static ConditionTree Parse(const Json& value);
    void Join(Kind with, NameAndParams leaf); // the result is "this and leaf", or "this or leaf"
    std::vector<const NameAndParams*> Leaves() const; // from left to right; valid as long as the tree stays as it is
};

}
