/*
 * Moves a particle emitter along a curve and reports when it arrives. Fly sets the curve, starts
 * the emitter and runs a tween that calls MoveTo with 0 … 1. Its end, or an earlier call from
 * outside, leads to LandNow, which deactivates the emitter and calls back. The node leaves its
 * parent later, when the emitter reports that it has finished.
 */
#include "game/widgets/flying_sparks.h"

#include "engine/core/util/utils_geometry.h"
#include "engine/core/util/utils_random.h"
#include "game/visuals/effects/particle_system.h"

namespace game
{

namespace
{

constexpr float flightTime = 1.2f;

}

Ref<ParticleSystem> FlyingSparks::MakeStars(float perSecond)
{
    const auto stars = New<ParticleSystem>();
    stars->UseRealTime = true;
    stars->SpawnShape = ParticleSystem::GetRadiusSpawnShape(10);
    stars->SetParticleGraphic("Effect_DivinityStar");
    stars->SpawnRate = perSecond;
    stars->SetTimeToLive(0.5f);
    stars->RotationJitter = 360;
    stars->EmitterAngleRange = {.MinAngle = 0, .MaxAngle = 360, .Velocity = 100, .VelocityJitter = 20};
    stars->ParticleLayer().SetAdditive(true);
    // Each star fades in from transparent, is opaque at 0.1 and transparent again at 1.
    for (const auto& [alpha, at] : {std::pair(0.f, 0.f), std::pair(1.f, 0.1f), std::pair(0.f, 1.f)})
        stars->AlphaLerp.Add(alpha, at);
    stars->ScaleJitter = 1;
    stars->ScaleLerp.Add({1, 1});
    stars->ScaleLerp.Add({0, 0});
    // Runs for each new star, so that every one gets its own shade and turn. The hue of 30 to 40
    // degrees is divided by 360 because FromHsv is given it as a part of the circle.
    stars->ParticleSpawned = [](Particle& particle) {
        using engine::Utils::RandomFloatInRange;
        engine::ColorLerpSet tint;
        tint.Add(Color::FromHsv({RandomFloatInRange(30, 40) / 360, 1, RandomFloatInRange(0.8f, 1)}));
        particle.SetTintLerp(tint);
        engine::FloatLerpSet turn;
        turn.Add(0);
        turn.Add(RandomFloatInRange(-360, 360));
        particle.SetRotationLerp(turn);
    };
    return stars;
}

FlyingSparks::FlyingSparks() : sparks(MakeStars(500))
{
    SetMouseEnabled(false);
    SetMouseChildren(false);
    sparks->OnFinished = Bind<&Drawable::RemoveFromParent>(this);
    addChild(sparks);
    // The layer is a child of this node and not of the emitter, so stars already in flight aren't
    // carried along when MoveTo shifts the emitter.
    addChild(&sparks->ParticleLayer());
    way.UseRealTime = true;
}

void FlyingSparks::Fly(Vector2 from, Vector2 to, float bowHeight, Callback<void()> landed)
{
    start = from;
    end = to;
    // The curve's control point, above the middle for a positive height: from (0, 100) to (200,
    // 100) with a height of 60 it is (100, 40).
    top = {(from.x + to.x) / 2, (from.y + to.y) / 2 - bowHeight};
    whenLanded = std::move(landed);
    sparks->SetPosition(from);
    sparks->Activate(nullptr);
    way.Init(Bind<&FlyingSparks::MoveTo>(this), engine::SimpleTween::QuadEaseOut, 0, 1, flightTime);
    way.OnFinish = Bind<&FlyingSparks::LandNow>(this);
}

void FlyingSparks::MoveTo(float part)
{
    sparks->SetPosition(engine::Utils::Bezier(start, top, end, part));
}

void FlyingSparks::LandNow()
{
    way.Stop();
    sparks->Deactivate();
    // Emptied before the call, so that the callback can start another flight with a callback of
    // its own.
    std::exchange(whenLanded, {})();
}

}
