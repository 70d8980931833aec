#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"
#include "game/widgets/forward.h"

namespace game
{

// Smoke, particles and glows round a loot card, which drives them.
class ChestCardEffects : public engine::Drawable
{
public:
    void Init(ChestCard& card);
    void Dismiss();
    bool CanStart = false; // smoke and pulled particles

    // Puts particles and glow beside the card, below or above it.
    void SetParticleLayerToCardsParent(std::int32_t childIndex);
    void SetParticleTint(const Color& color);
    void BackgroundSmokeOn(const Color& color, float intensity);
    void BackgroundSmokeOff();
    void PullInParticlesOn(std::int32_t count);
    void PullInParticlesOff();
    void FlippingEffectsOn();
    void FlippingEffectsOff();
    void FadeOutEffectsOn(const Color& color);
    void FadeOutEffectsOff();
};

}
