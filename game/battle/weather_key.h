#pragma once

#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class WeatherKey : public base::Object
{
public:
    WeatherType Type{};
    Json Details;
};

}
