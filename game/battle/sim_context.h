#pragma once

#include "game/names.h"

namespace game
{

class SimContext : public base::Object
{
public:
    // Its one T, made at the first call. T is an Object of your own source file.
    template <class T>
    T& Get();
};

}
