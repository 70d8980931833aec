#pragma once

#include "game/names.h"

namespace game
{

class NotBuffableRule
{
public:
    static bool IsNotBuffable(Symbol key);
};

}
