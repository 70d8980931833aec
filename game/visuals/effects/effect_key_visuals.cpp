/*
 * Constructors fill in the particle systems once, and Start and Stop then only switch them on and
 * off. Alpha and grey have no particles: they change the hero or his slot, and keep a pointer so
 * that Stop can undo it. Sparks and stars go through ShowOver, which needs a hero in a slot with a
 * controller, while the shockwave is put on a layer by its caller and ends by its own timer.
 */
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/effect_alpha.h"
#include "game/visuals/effects/effect_greyscale.h"
#include "game/visuals/effects/effect_red_sparks.h"
#include "game/visuals/effects/effect_shockwave.h"
#include "game/visuals/effects/effect_stars.h"
#include "game/visuals/effects/particle_system.h"

// The visuals of effect keys on their heroes, and the shockwave, which is made of the same sparks.
namespace game
{

namespace
{

constexpr Color Yellow{1, 235 / 255.0f, 4 / 255.0f, 1};

void MakeSparks(ParticleSystem& sparks, float minAngle, float maxAngle)
{
    sparks.SetParticleGraphic("Effect_NibboSpark1");
    sparks.SpawnShape = ParticleSystem::GetRadiusSpawnShape(30, 1, 0.1f);
    sparks.InitialVelocity = {};
    sparks.VelocityJitter = {};
    sparks.EmitterAngleRange
        = EmitterAngleRangeInfo{.MinAngle = minAngle, .MaxAngle = maxAngle, .Velocity = 2000, .VelocityJitter = 120};
    sparks.InitialRotation = 90;
    for (const Color& color : {Color{1, 0, 0, 1}, Yellow, Color::White})
        sparks.TintLerp.Add(color);
    sparks.AlphaLerp.Add(1, 0.2f);
    sparks.AlphaLerp.Add(0, 1);
    sparks.SetBaseScale(0.5f);
    sparks.ScaleJitter = 0.4f;
}

void ShowOver(Hero& hero, ParticleSystem& particles)
{
    FormationSlot* const slot = hero.Slot();
    if (!slot || hero.Benched() || !hero.Controller())
        return;
    particles.SetParticleLayer(&slot->HeroExtrasOver());
    particles.Activate(&hero.Controller()->GameInstance());
    // Activate can leave the system inactive, and then it isn't put into the layer.
    if (particles.Active())
        slot->HeroExtrasOver().addChild(&particles);
}

void SetAlpha(Hero& hero, float alpha)
{
    hero.DefaultAlpha = alpha;
    // The default alpha is kept even without a slot; only applying it at once needs one.
    if (FormationSlot* slot = hero.Slot())
        slot->SetHeroAlpha();
}

}

void EffectAlpha::Start(Hero& of)
{
    // The pointer stays null here, so the Stop that follows changes nothing.
    if (of.Benched())
        return;
    hero = &of;
    SetAlpha(of, amount);
}

void EffectAlpha::Stop()
{
    if (Hero* const left = std::exchange(hero, nullptr)) // he may be benched, and return when the effect has ended
        SetAlpha(*left, 1);
}

void EffectGreyscale::Start(Hero& hero)
{
    greySlot = hero.Slot();
    if (greySlot)
        greySlot->HeroGraphic().StartGrey();
}

void EffectGreyscale::Stop()
{
    // Clearing the pointer makes a second Stop harmless: EndGrey isn't called again.
    if (FormationSlot* const left = std::exchange(greySlot, nullptr))
        left->HeroGraphic().EndGrey();
}

EffectRedSparks::EffectRedSparks() : sparks(New<ParticleSystem>())
{
    // A fan of 100 degrees centred on 90, where the shockwave takes the full circle.
    MakeSparks(*sparks, 40, 140);
    sparks->SpawnRate = 30;
    sparks->VelocityDamp = 0.18f;
    sparks->SetTimeToLive(0.3f);
}

void EffectRedSparks::Start(Hero& hero)
{
    ShowOver(hero, *sparks);
}

void EffectRedSparks::Stop()
{
    sparks->Deactivate();
}

EffectStars::EffectStars() : stars(New<ParticleSystem>())
{
    stars->SetParticleGraphic("Effect_DivinityStar");
    stars->SpawnRate = 20;
    stars->SpawnShape = ParticleSystem::GetRadiusSpawnShape(50, 1, 0.2f);
    stars->InitialVelocity = {0, -60};
    stars->VelocityJitter = {15, 0};
    stars->SetTimeToLive(2);
    // White and pale blue take turns, eight tints against thirteen alphas, so colour and
    // brightness change out of step. The last alpha of 0 lets a star vanish softly.
    for (std::int32_t i = 0; i < 4; ++i) {
        stars->TintLerp.Add(Color::White);
        stars->TintLerp.Add({0.5f, 0.5f, 1, 1});
    }
    for (std::int32_t i = 0; i < 6; ++i) {
        stars->AlphaLerp.Add(0.6f);
        stars->AlphaLerp.Add(0.3f);
    }
    stars->AlphaLerp.Add(0);
    stars->AccelerationLerp.Add({}, 0);
    // It points the same way as the initial velocity, so the stars rise faster the older they get.
    stars->AccelerationLerp.Add({0, -140}, 1);
    stars->SetBaseScale(0.5f);
    stars->ScaleJitter = 0.4f;
}

void EffectStars::Start(Hero& hero)
{
    ShowOver(hero, *stars);
}

void EffectStars::Stop()
{
    stars->Deactivate();
}

EffectShockwave::EffectShockwave() : sparks(New<ParticleSystem>())
{
    MakeSparks(*sparks, 0, 360);
    sparks->SpawnRate = 10000;
    // At 10000 a second the 200 sparks are out after about 0.02 seconds, which makes one burst of
    // them.
    sparks->MaxParticles = 200;
    sparks->VelocityDamp = 0.018f;
    sparks->SetTimeToLive(3);
    sparks->ScaleLerp.Add({1, 1});
    sparks->ScaleLerp.Add({5, 5});
}

void EffectShockwave::Start(Vector2 place, engine::Drawable& layer)
{
    sparks->SetParticleLayer(&layer);
    sparks->Activate(nullptr);
    sparks->SetPosition(place);
    layer.addChild(sparks);
    // Ends before the sparks' 3 seconds of life are over, so that no second burst follows when the
    // first sparks make room.
    timer.Start(2, Bind<&EffectShockwave::Stop>(this));
}

void EffectShockwave::Stop()
{
    sparks->Deactivate();
}

}
