#pragma once

#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// One request for weather, from SetWeather until RemoveWeatherByKey. Owned by the party's controller.
class WeatherKey : public base::Object
{
public:
    WeatherType Type{};
    Json Details;
};

}
