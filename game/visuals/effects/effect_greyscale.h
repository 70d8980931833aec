#pragma once

#include "game/battle/forward.h"
#include "game/names.h"
#include "game/visuals/effects/effect_key_visual.h"

namespace game
{

class EffectGreyscale : public EffectKeyVisual
{
public:
    explicit EffectGreyscale(OstvarsGameController&);
};

}
