/*
 * Plays a burst around a chest. Init has to come first, as it stores the chest that everything
 * else hangs on and attaches the particle systems. StartExposion then lets the stars grow while
 * particles spawn briefly; at full size the haze appears, the midway callback runs and the stars
 * shrink again. The done callback comes when the stars are gone, while the haze still fades on its
 * own tween.
 */
#include "game/dialogs/chests/chest_explosion_effects.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/dialogs/open_chest/chest.h"
#include "game/visuals/effects/particle_effector.h"
#include "game/visuals/effects/particle_system.h"

namespace game
{

using engine::SimpleTween;

namespace
{

constexpr float above = 20; // the chest's place
// The stars take 0.2 + 0.3 = 0.5 until done is called. The haze starts at 0.2 and lasts 2, so it
// goes about 1.7 after that call.
constexpr float growTime = 0.2f, shrinkTime = 0.3f, hazeTime = 2, spawnTime = 0.1f;

const Color orange{1, 162.f / 255, 0, 1};

Ref<ParticleEffector> PushingOut(float force, Callback<float(float)> byDistance)
{
    // The force starts from the origin, and byDistance scales it by how far away a particle is.
    const auto push = New<ParticleEffectorForceFromPosition>(Vector2(), force);
    push->ForceDistanceModifier = std::move(byDistance);
    push->RotateParticles = true;
    return push;
}

}

ChestExplosionEffects::ChestExplosionEffects()
    : star(New<Drawable>("ChestOpenEffect_Burst")),
      smallStar(New<Drawable>("ChestOpenEffect_Burst")),
      haze(New<Drawable>("ChestOpenEffect_Haze")),
      sparks(New<ParticleSystem>()),
      streaks(New<ParticleSystem>())
{
    // The stars grow to several times their size and would catch clicks meant for what lies below
    // them.
    for (const Ref<Drawable>& part : {star, smallStar, haze})
        part->SetMouseEnabled(false);
    smallStar->SetAdditive(true);
    SetUpStreaks();
    SetUpSparks();
}

void ChestExplosionEffects::SetUpStreaks()
{
    streaks->SetParticleGraphics(std::vector<std::string>{
        "ChestOpenEffect_Streak1", "ChestOpenEffect_Streak2", "ChestOpenEffect_Streak3", "ChestOpenEffect_Streak4"});
    streaks->ParticleLayer().SetAdditive(true);
    streaks->SpawnShape = ParticleSystem::GetRadiusSpawnShape(250);
    streaks->SpawnRate = 200;
    streaks->SetTimeToLive(2);
    streaks->ScaleJitter = 1;
    streaks->ScaleLerp.Add({0, 0}, 0);
    streaks->ScaleLerp.Add({2, 2}, 0.3f);
    streaks->ScaleLerp.Add({-1, 0}, 1);
    // Alpha is 0 at the first and the last key, so streaks neither pop up nor vanish abruptly. The
    // sparks do the same.
    streaks->AlphaLerp.Add(0, 0);
    streaks->AlphaLerp.Add(0.5f, 0.3f);
    streaks->AlphaLerp.Add(0.4f, 0.7f);
    streaks->AlphaLerp.Add(0, 1);
    streaks->TintLerp.Add(orange, 0);
    streaks->TintLerp.Add({1, 200.f / 255, 0, 1}, 0.5f);
    streaks->TintLerp.Add(Color::White, 1);
    // A constant factor: streaks are pushed equally hard at any distance.
    streaks->ParticleEffectors = {PushingOut(700, [](float) { return 1.f; })};
}

void ChestExplosionEffects::SetUpSparks()
{
    sparks->SetParticleGraphics(
        std::vector<std::string>{"ChestOpenEffect_Dot1", "ChestOpenEffect_Dot2", "ChestOpenEffect_Dot3"});
    sparks->ParticleLayer().SetAdditive(true);
    sparks->SpawnShape = ParticleSystem::GetRadiusSpawnShape(100);
    sparks->SpawnRate = 100;
    sparks->SetTimeToLive(6);
    sparks->ScaleJitter = 3;
    sparks->ScaleLerp.Add({0, 0}, 0);
    sparks->ScaleLerp.Add({1, 1}, 0.1f);
    sparks->ScaleLerp.Add({0, 0}, 1);
    sparks->AlphaLerp.Add(0, 0);
    sparks->AlphaLerp.Add(0.75f, 0.5f);
    sparks->AlphaLerp.Add(0, 1);
    sparks->TintLerp.Add(orange, 0);
    sparks->TintLerp.Add({1, 235.f / 255, 4.f / 255, 1}, 0.5f);
    sparks->TintLerp.Add(Color::White, 1);
    // Sparks start within a radius of 100 and get the full force up to 300. Beyond that the factor
    // is 0 and they are pushed no further.
    sparks->ParticleEffectors = {PushingOut(350, [](float distance) { return distance <= 300 ? 1.f : 0.f; })};
}

void ChestExplosionEffects::Init(Chest& to)
{
    // Kept as a plain pointer and used without a check from StartExposion on.
    chest = &to;
    for (const Ref<ParticleSystem>& system : {streaks, sparks}) {
        chest->addChild(system);
        if (Drawable* const beside = chest->Parent()) // particles stay where they are when the chest moves
            beside->addChild(&system->ParticleLayer());
    }
}

void ChestExplosionEffects::StartExposion(Callback<void()> done, Callback<void()> midWay)
{
    whenDone = std::move(done);
    whenMidWay = std::move(midWay);
    chest->addChild(star);
    star->SetPosition({0, -above});
    if (Drawable* const beside = chest->Parent())
        beside->addChild(smallStar);
    // This star is a sibling of the chest, so it needs the chest's own position: for a chest at
    // (300, 400) it goes to (300, 380). The large star is a child and needs just the offset.
    smallStar->SetPosition(chest->Position() - Vector2{0, above});
    for (const Ref<ParticleSystem>& system : {streaks, sparks})
        system->Activate(chest->GameInstance());
    // Cuts the spawning off after 0.1, which makes a burst of what would otherwise be a steady
    // stream.
    spawning.Start(spawnTime, Bind<&ChestExplosionEffects::StopSpawning>(this));
    haze->SetScale(3);
    // The nodes are reused and may have any size from before, so they start from nothing at once
    // instead of waiting for the first step of the tween.
    SetStars(0);
    growth.Init(Bind<&ChestExplosionEffects::SetStars>(this), SimpleTween::EaseLinear, 0, 1, growTime);
    growth.OnFinish = Bind<&ChestExplosionEffects::AtBrightest>(this);
}

void ChestExplosionEffects::StopSpawning()
{
    streaks->Deactivate();
    sparks->Deactivate();
}

void ChestExplosionEffects::SetStars(float part)
{
    for (const auto& [node, size] : {std::pair(star.Get(), 4.f), std::pair(smallStar.Get(), 2.f)}) {
        node->SetAlpha(part);
        node->SetRotation(45 * part);
        node->SetScale(size * part);
    }
}

void ChestExplosionEffects::AtBrightest()
{
    chest->addChild(haze);
    hazeFade.Init(Bind<&Drawable::SetAlpha>(haze), SimpleTween::QuadEaseOut, 0.5f, 0, hazeTime);
    hazeFade.ForceUpdateCall();
    hazeFade.OnFinish = Bind<&ChestExplosionEffects::HazeGone>(this);
    // The same tween now runs backwards. OnFinish has to change with it, so that its end leads to
    // StarsGone and not here again.
    growth.Init(Bind<&ChestExplosionEffects::SetStars>(this), SimpleTween::EaseLinear, 1, 0, shrinkTime);
    growth.OnFinish = Bind<&ChestExplosionEffects::StarsGone>(this);
    whenMidWay();
}

void ChestExplosionEffects::StarsGone()
{
    whenDone();
}

void ChestExplosionEffects::HazeGone()
{
    haze->RemoveFromParent();
}

}
