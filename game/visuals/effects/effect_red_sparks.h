#pragma once

#include "game/visuals/effects/effect_key_visual.h"
#include "game/visuals/forward.h"

namespace game
{

// Red sparks fly up from the hero.
class EffectRedSparks : public EffectKeyVisual
{
public:
    EffectRedSparks();
    void Start(Hero&) override;
    void Stop() override;

private:
    const Ref<ParticleSystem> sparks;
};

}
