/*
 * Keeps the slot where the grey began, so Stop ends it on that same slot.
 */
#pragma once

#include "game/battle/formation/forward.h"
#include "game/visuals/effects/effect_key_visual.h"

namespace game
{

// Draws the hero in grey.
class EffectGreyscale : public EffectKeyVisual
{
public:
    void Start(Hero&) override;
    void Stop() override;

private:
    FormationSlot* greySlot = nullptr;
};

}
