#pragma once

#include "engine/core/simple_timer.h"
#include "game/app/forward.h"
#include "game/battle/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// Blood that splashes from a mouth for a second, unless the player has switched it off. A field of the attack that
// bites.
class BiteBlood : public base::Object
{
public:
    void Splash(OstvarsGameController&, Vector2 place, float z);

private:
    Ref<ParticleSystem> blood;
    engine::SimpleTimer timer;
};

}
