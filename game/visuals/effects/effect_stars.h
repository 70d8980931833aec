/*
 * Holds one particle system for its whole life; Start and Stop only switch it on and off.
 */
#pragma once

#include "game/visuals/effects/effect_key_visual.h"
#include "game/visuals/forward.h"

namespace game
{

// Twinkling stars rise around the hero.
class EffectStars : public EffectKeyVisual
{
public:
    EffectStars();
    void Start(Hero&) override;
    void Stop() override;

private:
    const Ref<ParticleSystem> stars;
};

}
