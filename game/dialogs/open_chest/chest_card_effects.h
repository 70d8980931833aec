#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"
#include "game/visuals/forward.h"
#include "game/widgets/forward.h"

namespace game
{

// Smoke, particles and glows round a loot card, which drives them. While they run they lie beside the card, in its
// parent.
class ChestCardEffects : public engine::Drawable
{
public:
    ChestCardEffects();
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

private:
    void SetUpSmoke();
    void BlowAside(float elapsed, Particle& particle);
    void UseOnly(Ref<ParticleEffector> effector); // none: the particles drift
    void Activate(float activeTimeLimit);

    Ref<ParticleSystem> smoke;
    Ref<engine::Drawable> cardGlow;
    ChestCard* parentCard = nullptr; // owns this
    Ref<ParticleEffectorForceFromPosition> push;
    Ref<ParticleEffectorForceFromPosition> pull;
    Ref<ParticleEffector> wind;
    bool smokeOn = false;
    engine::SimpleTween glowFade;
};

}
