#pragma once

#include "game/names.h"
#include "game/visuals/effects/effect_key_visual.h"

namespace game
{

class EffectRedSparks : public EffectKeyVisual
{
public:
};

}
