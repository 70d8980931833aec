#include "game/widgets/flying_sparks.h"

#include "engine/core/util/utils_geometry.h"
#include "game/visuals/effects/particle_system.h"

namespace game
{

namespace
{

constexpr float flightTime = 1.2f;

}

FlyingSparks::FlyingSparks() : sparks(New<ParticleSystem>())
{
    SetMouseEnabled(false);
    SetMouseChildren(false);
    sparks->UseRealTime = true;
    sparks->SetParticleGraphic("Effect_DivinityStar");
    sparks->SpawnShape = ParticleSystem::GetRadiusSpawnShape(10);
    sparks->SpawnRate = 300;
    sparks->SetTimeToLive(0.5f);
    sparks->InitialVelocity = {};
    sparks->VelocityJitter = {160, 160};
    sparks->RotationJitter = 360;
    sparks->ScaleJitter = 0.6f;
    sparks->ScaleLerp.Add({1, 1}, 0);
    sparks->ScaleLerp.Add({0, 0}, 1);
    sparks->ParticleLayer().SetAdditive(true);
    sparks->OnFinished = Bind<&Drawable::RemoveFromParent>(this);
    addChild(sparks);
    addChild(&sparks->ParticleLayer());
    way.UseRealTime = true;
}

void FlyingSparks::Fly(Vector2 from, Vector2 to, float bowHeight, Callback<void()> landed)
{
    start = from;
    end = to;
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
    std::exchange(whenLanded, {})();
}

}
