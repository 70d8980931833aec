#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// A burst of sparks in all directions. Its users pool it.
// Nothing in the game makes one yet.
class EffectShockwave : public base::Object
{
public:
    EffectShockwave();
    void Start(Vector2, engine::Drawable& layer);
    void Stop();

private:
    const Ref<ParticleSystem> sparks;
    engine::SimpleTimer timer;
};

}
