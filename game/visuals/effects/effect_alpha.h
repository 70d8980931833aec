/*
 * Start remembers the hero, so that Stop can set his default alpha back to 1 without being told
 * whose it was.
 */
#pragma once

#include "game/visuals/effects/effect_key_visual.h"

namespace game
{

// Draws the hero translucent.
class EffectAlpha : public EffectKeyVisual
{
public:
    explicit EffectAlpha(float amount) : amount(amount) { } // 0 to 1
    void Start(Hero&) override;
    void Stop() override;

private:
    const float amount;
    Hero* hero = nullptr;
};

}
