/*
 * Lets one particle system and one glow serve the stages of a card's reveal in turn. Init ties
 * them to a card, SetParticleLayerToCardsParent places them beside it, and the later calls switch
 * tint, strength and the one force that acts on the particles. Background smoke and pulled
 * particles start only while CanStart is set; Init clears it, so it has to be set afterwards.
 * Fading out ends in Dismiss, which takes everything off the display and readies the object for
 * the next Init.
 */
#include "game/dialogs/open_chest/chest_card_effects.h"

#include "base/log.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/visuals/effects/particle_effector.h"
#include "game/visuals/effects/particle_system.h"
#include "game/widgets/chest_card.h"

namespace game
{

using engine::SimpleTween;

namespace
{

constexpr float spawnRate = 100, timeToLive = 2;
constexpr float windSpeedup = 600; // pixels a second, each second

// Full strength beyond 100 pixels from the middle, less within.
float WeakInTheMiddle(float distance)
{
    return std::min(distance / 100, 1.f);
}

}

// push and pull are the same kind of effector with opposite signs: 6000 drives particles away,
// -120 draws them in. wind gets its effect only when SetParticleLayerToCardsParent binds BlowAside
// to it.
ChestCardEffects::ChestCardEffects()
    : smoke(New<ParticleSystem>()),
      cardGlow(New<Drawable>("CardGlow")),
      push(New<ParticleEffectorForceFromPosition>(Vector2(), 6000.f)),
      pull(New<ParticleEffectorForceFromPosition>(Vector2(), -120.f)),
      wind(New<ParticleEffector>())
{
    smoke->UseRealTime = true;
    smoke->RemoveDrawablesWhenDone = false;
    smoke->SetParticleGraphic("SmokeEffect");
    smoke->ParticleLayer().SetAdditive(true);
    pull->ForceDistanceModifier = &WeakInTheMiddle;
    pull->DisappearBoundary = 21;
    cardGlow->SetAdditive(true);
    cardGlow->SetMouseEnabled(false);
    addChild(smoke);
    // The layer is a node of its own rather than a child of smoke, so that smoke can later lie at
    // the card's corner and the layer at its middle.
    addChild(&smoke->ParticleLayer());
}

void ChestCardEffects::Init(ChestCard& card)
{
    Dismiss();
    parentCard = &card;
    card.addChild(this);
    SetUpSmoke();
    // The glow will lie in the card's parent, where it doesn't inherit the card's scale, so that
    // is multiplied in here.
    cardGlow->SetScaleX(card.CardScale() * card.ScaleX());
    cardGlow->SetScaleY(card.CardScale() * card.ScaleY());
}

// Needs no card, so Init can call it on first use. Smoke and layer lose their parent here and Init
// doesn't give them a new one: only SetParticleLayerToCardsParent does.
void ChestCardEffects::Dismiss()
{
    glowFade.Stop();
    parentCard = nullptr;
    RemoveFromParent();
    cardGlow->RemoveFromParent();
    smoke->Deactivate();
    smoke->RemoveAllParticles();
    smoke->OnFinished = nullptr;
    smoke->RemoveFromParent();
    smoke->ParticleLayer().RemoveFromParent();
    wind->ParticleUpdate = nullptr;
    UseOnly(nullptr);
    CanStart = false;
    smokeOn = false;
}

// The smoke rises from a band just inside the card's edge.
void ChestCardEffects::SetUpSmoke()
{
    const Vector2 scale{parentCard->ScaleX(), parentCard->ScaleY()};
    const float width = scale.x * float(parentCard->CardWidth()), height = scale.y * float(parentCard->CardHeight());
    // Measured from the card's corner. A card of 200 by 300 at scale 1 has an outer box of 160 by
    // 260 at 20, 20 and an inner one of 120 by 220 at 40, 40, which leaves a band 20 wide. Scaled
    // sides must exceed 80, or the inner box vanishes.
    smoke->SpawnShape
        = ParticleSystem::GetBoxSpawnShape({20, 20, width - 40, height - 40}, Rect{40, 40, width - 80, height - 80});
    smoke->SpawnRate = spawnRate;
    smoke->SetTimeToLive(timeToLive);
    // Each key is a value and then a share of the particle's life: alpha rises to 0.75 in the
    // first 5%, then falls to 0 at the end. Old keys are cleared because each Init adds them anew.
    smoke->AlphaLerp.ClearKeyframes();
    smoke->AlphaLerp.Add(0, 0);
    smoke->AlphaLerp.Add(0.75f, 0.05f);
    smoke->AlphaLerp.Add(0, 1);
    smoke->ScaleLerp.ClearKeyframes();
    smoke->ScaleLerp.Add(scale, 0);
    smoke->ScaleLerp.Add(scale * 2, 1);
    smoke->VelocityJitter = scale * 60;
    smoke->RotationJitter = 30;
    smoke->ScaleJitter = 0.1f;
}

void ChestCardEffects::SetParticleLayerToCardsParent(std::int32_t childIndex)
{
    if (!parentCard)
        return;
    if (Drawable* const beside = parentCard->Parent()) {
        // The card's position is its middle, so half its scaled size is taken off. With 200 by 300
        // at scale 0.5 and the middle at 400, 300, the corner is 350, 225.
        const Vector2 corner = parentCard->Position()
            - Vector2{float(parentCard->CardWidth()) * parentCard->ScaleX(),
                  float(parentCard->CardHeight()) * parentCard->ScaleY()}
                / 2;
        Drawable& layer = smoke->ParticleLayer();
        // The three go in at the same index one after another: at 2 among five children, the glow
        // comes last and ends up lowest of them. The clamp keeps an index beyond the children
        // valid.
        for (Drawable* const node : {static_cast<Drawable*>(smoke.Get()), &layer, cardGlow.Get()})
            beside->addChildAt(node, std::clamp(childIndex, 0, beside->NumChildren()));
        smoke->SetPosition(corner);
        layer.SetPosition(parentCard->Position()); // its middle, which stays where it is while the card turns over
        layer.SetRotation(parentCard->Rotation());
        cardGlow->SetPosition(corner);
        cardGlow->SetRotation(parentCard->Rotation());
        cardGlow->SetAlpha(0);
    } else
        base::Log::Info("Error setting card layer");
    wind->ParticleUpdate = Bind<&ChestCardEffects::BlowAside>(this);
}

void ChestCardEffects::BlowAside(float elapsed, Particle& particle)
{
    if (!parentCard)
        return;
    // At least 1, to avoid a division by zero.
    const float width = float(std::max(parentCard->CardWidth(), 1));
    // The push weakens towards x = width. With a width of 200, a particle at 50 gains 450 pixels a
    // second each second, one at 200 nothing, and one beyond is pushed back.
    particle.Velocity.x += windSpeedup * elapsed * (1 - particle.Place.x / width);
}

void ChestCardEffects::UseOnly(Ref<ParticleEffector> effector)
{
    // Replaces instead of adding, so forces don't sum up: starting the wind ends the push even
    // while smoke still rises.
    smoke->ParticleEffectors.clear();
    if (effector)
        smoke->ParticleEffectors.push_back(std::move(effector));
}

void ChestCardEffects::Activate(float activeTimeLimit)
{
    OstvarsGameController* const controller = parentCard ? parentCard->Controller() : nullptr;
    smoke->Activate(controller ? &controller->GameInstance() : nullptr, activeTimeLimit);
}

void ChestCardEffects::SetParticleTint(const Color& color)
{
    smoke->TintLerp.ClearKeyframes();
    smoke->TintLerp.Add(color);
}

void ChestCardEffects::BackgroundSmokeOn(const Color& color, float intensity)
{
    // While the smoke is on, a new color or intensity is ignored; BackgroundSmokeOff has to come
    // first.
    if (smokeOn || !CanStart)
        return;
    smokeOn = true;
    cardGlow->SetTint(color);
    cardGlow->SetAlpha(0);
    glowFade.Init(Bind<&Drawable::SetAlpha>(cardGlow), SimpleTween::EaseLinear, 0, intensity, 0.2f);
    // Rate and life both shrink with the intensity, so their product goes with its square: 100 * 2
    // = 200 at full intensity, 50 * 1 = 50 at half.
    smoke->SpawnRate = spawnRate * intensity;
    smoke->SetTimeToLive(timeToLive * intensity);
    SetParticleTint(color);
    UseOnly(push);
    Activate(0);
}

void ChestCardEffects::BackgroundSmokeOff()
{
    if (!std::exchange(smokeOn, false))
        return;
    // Starts from the present alpha, since the rise may not have finished.
    glowFade.Init(Bind<&Drawable::SetAlpha>(cardGlow), SimpleTween::EaseLinear, cardGlow->Alpha(), 0, 0.2f);
    smoke->Deactivate();
}

void ChestCardEffects::PullInParticlesOn(std::int32_t count)
{
    if (!CanStart)
        return;
    for (std::int32_t i = 0; i < count; ++i)
        smoke->SpawnNewParticle();
    if (!smoke->Active())
        Activate(1e-7f); // moves them, and spawns no more
    UseOnly(pull);
    smoke->OnFinished = Bind<&ChestCardEffects::PullInParticlesOff>(this);
}

void ChestCardEffects::PullInParticlesOff()
{
    smoke->OnFinished = nullptr;
    UseOnly(nullptr);
}

void ChestCardEffects::FlippingEffectsOn()
{
    UseOnly(wind);
}

void ChestCardEffects::FlippingEffectsOff()
{
    UseOnly(nullptr);
}

void ChestCardEffects::FadeOutEffectsOn(const Color& color)
{
    // Inside this node the glow follows the card. The scale, place and rotation it had in the
    // card's parent must be reset, or they would count twice.
    addChild(cardGlow);
    cardGlow->SetScale(1); // this node has the card's
    cardGlow->SetPosition({});
    cardGlow->SetRotation(0);
    cardGlow->SetTint(color);
    cardGlow->SetAlpha(0);
    glowFade.Init(Bind<&Drawable::SetAlpha>(cardGlow), SimpleTween::QuadEaseIn, 0, 1, 0.7f);
}

void ChestCardEffects::FadeOutEffectsOff()
{
    // Starts from 1, so the 0.7 s rise of FadeOutEffectsOn should have ended, or the glow jumps to
    // full strength.
    glowFade.Init(Bind<&Drawable::SetAlpha>(cardGlow), SimpleTween::EaseLinear, 1, 0, 0.3f);
    glowFade.OnFinish = Bind<&ChestCardEffects::Dismiss>(this);
}

}
