/*
 * Blows near streaks, smaller far streaks and a few rocks across the screen from right to left.
 * StartEffect activates the three particle systems and enters a loop: a pause of random length, a
 * gust that swells, and one that dies down, each step starting the next. Only the near streaks
 * feel the gusts. StopEffect has to break the loop as well as deactivate the systems.
 */
#include "game/visuals/effects/wind_effect.h"

#include "engine/core/util/looks_random.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/visuals/effects/particle_system.h"

namespace game
{

namespace
{

constexpr float MostGustPause = 4;
constexpr float GustTime = 2; // to its full strength, and back
constexpr Vector2 GustRange{2000, 200};
constexpr float StreaksPerSecond = 125;
constexpr float FarStreaks = 0.66f; // size and number of the far ones

void MakeStreaks(ParticleSystem& streaks)
{
    streaks.SetParticleGraphic("Effect_WindParticle");
    streaks.SetTimeToLive(0.5f);
    streaks.SpawnRate = StreaksPerSecond;
    streaks.InitialVelocity = {-1600, 0};
    streaks.VelocityJitter = {480, 50};
    streaks.ScaleJitter = 1;
    // The second number is the point in the streak's life. With a life of 0.5 seconds it fades in
    // until 0.2, stays at full alpha until 0.3 and is gone at 0.5.
    streaks.AlphaLerp.Add(0, 0);
    streaks.AlphaLerp.Add(1, 0.4f);
    streaks.AlphaLerp.Add(1, 0.6f);
    streaks.AlphaLerp.Add(0, 1);
    streaks.TintLerp.SetOverride({0.7f, 0.7f, 0.7f, 1});
}

}

WindEffect::WindEffect() : farWind(New<ParticleSystem>()), wind(New<ParticleSystem>()), rocks(New<ParticleSystem>())
{
    SetMouseEnabled(false);
    SetMouseChildren(false);
    MakeStreaks(*farWind);
    // These two come after MakeStreaks, which sets the full rate for both layers. The far one gets
    // 125 * 0.66 = 82.5 streaks per second.
    farWind->SetBaseScale(FarStreaks);
    farWind->SpawnRate = StreaksPerSecond * FarStreaks;
    MakeStreaks(*wind);
    const std::array<std::string, 2> graphics{"Effect_WindRock1", "Effect_WindRock2"};
    rocks->SetParticleGraphics(graphics);
    rocks->SetTimeToLive(10);
    rocks->SpawnRate = 4;
    rocks->InitialVelocity = {-500, 0};
    rocks->VelocityJitter = {200, 50};
    // The order of adding is the order of drawing: far streaks at the back, rocks in front.
    for (ParticleSystem* system : {farWind.Get(), wind.Get(), rocks.Get()}) {
        system->SortFromPosition = true;
        system->RemoveDrawablesWhenDone = false;
        addChild(&system->ParticleLayer());
        addChild(system);
    }
}

// The layers are split by height: at a height of 700, the box of the far streaks has h / 3 = 233
// as its last value, while that of the near ones starts at y 200. Rocks start at the right edge,
// from y 280 down.
void WindEffect::Resize(std::int32_t width, std::int32_t height)
{
    const float w = float(width);
    const float h = float(height);
    farWind->SpawnShape = ParticleSystem::GetBoxSpawnShape({100, -100, w + 800, h / 3});
    farWind->LiveArea = Rect{-200, -200, w + 800, h * 0.5f};
    wind->SpawnShape = ParticleSystem::GetBoxSpawnShape({100, h / 3.5f, w + 800, h + 100});
    wind->LiveArea = Rect{-200, 0, w + 800, h + 200};
    rocks->SpawnShape = ParticleSystem::GetBoxSpawnShape({w, h / 2.5f, w + 200, h + 100});
    rocks->LiveArea = Rect{-200, 0, w + 200, h + 200};
}

void WindEffect::StartEffect(const Json&)
{
    for (ParticleSystem* system : {rocks.Get(), wind.Get(), farWind.Get()})
        system->Activate(&controller->GameInstance());
    WaitForGust();
}

void WindEffect::StopEffect()
{
    for (ParticleSystem* system : {rocks.Get(), wind.Get(), farWind.Get()})
        system->Deactivate();
    gustTimer.Stop();
    gustTween.Stop();
}

void WindEffect::WaitForGust()
{
    SetGust(0); // the last weather may have ended in one
    // A LooksPart of 0.5 gives a pause of 2 seconds, so gusts don't come at a regular beat.
    gustTimer.Start(engine::LooksPart() * MostGustPause, Bind<&WindEffect::StartGust>(this));
}

void WindEffect::StartGust()
{
    // The direction is drawn anew for each gust and kept in the member, because the swelling and
    // the dying down both scale the same vector.
    gust = {engine::LooksJitter(GustRange.x), engine::LooksJitter(GustRange.y)};
    gustTween.Init(Bind<&WindEffect::SetGust>(this), engine::SimpleTween::QuadEaseIn, 0, 1, GustTime);
    gustTween.OnFinish = Bind<&WindEffect::EndGust>(this);
}

void WindEffect::EndGust()
{
    gustTween.Init(Bind<&WindEffect::SetGust>(this), engine::SimpleTween::QuadEaseOut, 1, 0, GustTime);
    gustTween.OnFinish = Bind<&WindEffect::WaitForGust>(this);
}

void WindEffect::SetGust(float strength)
{
    // An override replaces the last value, so strengths don't add up from frame to frame.
    wind->ExtraVelocityLerp.SetOverride(gust * strength);
}

}
