#pragma once

#include "game/names.h"
#include "game/visuals/effects/full_screen_effect.h"

namespace game
{

class RimeSnowEffect : public FullScreenEffect
{
public:
};

}
