/*
 * Lets a display fill its boxes through one call, whatever class they are of.
 */
#pragma once

#include "game/names.h"

namespace game
{

// A box of an AbilityStatDisplay.
class IAbilityStatBox
{
public:
    virtual void Init(Symbol stat, std::string_view shortName, std::string_view value, std::string_view bonus,
        std::string_view toolTip) = 0;

protected:
    // Protected and not virtual, so nobody can delete a box through this interface.
    ~IAbilityStatBox() = default;
};

}
