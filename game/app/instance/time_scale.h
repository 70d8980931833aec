#pragma once

#include "game/names.h"

namespace game
{

// A layer of a party's speed, without members for others (TimeScaleData too).
class TimeScale : public base::Object
{
public:
};

}
