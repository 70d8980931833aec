#pragma once

#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// They run and go back to their pools by themselves.
class GroundEffectArea
{
public:
    // Areas of one key don't stack on a monster.
    static void Create(OstvarsGameController&, IEffectSource*, Symbol areaKey, Vector2, float radius, float seconds,
        std::vector<EffectDef*>, GroundGraphics);
};

struct GroundGraphics {
    std::vector<std::string> Clouds;
    std::vector<std::string> Debris;
    std::vector<std::string> Primary;
    std::int32_t Density = 0;
};

}
