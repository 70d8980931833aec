/*
 * Draws rain in a near and a far layer, with splashes where the near drops end. Wind and strength
 * wander: each has a tween that picks a new target and starts again when it ends, until Stopped
 * halts both. StopEffect fades the picture, turns off the two rains and reports the effect as done
 * only when the fade and the particle systems that were running have ended.
 */
#include "game/visuals/effects/downpour.h"

#include "engine/core/util/looks_random.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/visuals/background/paralax_background.h"
#include "game/visuals/effects/particle_system.h"

namespace game
{

using engine::SimpleTween;

float Downpour::Range::Choose() const
{
    // A range from 2 to 6 with a random part of 0.25 gives 3.
    return std::lerp(From, To, engine::LooksPart());
}

Downpour::Downpour(const Look& look)
    : darkBackground(New<engine::Drawable>()),
      farRain(New<ParticleSystem>()),
      rain(New<ParticleSystem>()),
      look(look),
      splash(New<ParticleSystem>())
{
    SetMouseEnabled(false);
    SetMouseChildren(false);
    for (ParticleSystem* const drops : {farRain.Get(), rain.Get()}) {
        drops->SetParticleGraphic(look.Drop);
        drops->SortFromPosition = true;
        drops->RemoveDrawablesWhenDone = false;
    }
    // Twice the rate of the near rain, a ratio that SetRate keeps later.
    farRain->SpawnRate = 300;
    farRain->InitialVelocity = {0, 700};
    farRain->VelocityJitter = {0, 180};
    farRain->BaseScaleX = 0.2f;
    farRain->BaseScaleY = 0.4f;
    farRain->ScaleJitter = 0.15f;

    rain->SpawnRate = 150;
    rain->InitialVelocity = {0, FallSpeed};
    rain->VelocityJitter = {0, 280};
    rain->BaseScaleX = 0.5f;
    rain->BaseScaleY = 1.4f;
    rain->ScaleJitter = 0.5f;
    rain->AddParticleFinishSpawner(*splash);

    splash->SetParticleGraphic(look.Splash);
    // No fixed life: a splash lasts as long as its animation.
    splash->SetTimeToLive(-1);
    splash->DoneOnFinishAnimation = true;
    splash->RemoveDrawablesWhenDone = false;
    splash->SetBaseScale(1.4f);
    splash->ScaleJitter = 0.5f;

    addChild(darkBackground);
    for (ParticleSystem* system : {farRain.Get(), rain.Get(), splash.Get()}) {
        addChild(&system->ParticleLayer());
        addChild(system);
        // All three report to the same waiter, so StopEffect must add one wait for each that still
        // runs.
        system->OnFinished = Bind(&waitForFinish, [this] { waitForFinish.WaitDone(); });
    }
    SetAlpha(0);
}

void Downpour::StartEffect(const Json&)
{
    waitForFinish.Clear();
    fadeTween.Init(Bind<&Downpour::Fade>(this), SimpleTween::EaseLinear, Alpha(), 1, std::max(0.0f, 1 - Alpha()));
    // A restart during the fade-out finds both tweens still running and lets them go on, so wind
    // and strength do not jump.
    if (!windTween.Active())
        StartWindTween();
    if (!rateTween.Active())
        StartRateTween(1);
    QuellaneGameInstance& party = controller->GameInstance();
    rain->Activate(&party);
    farRain->Activate(&party);
}

void Downpour::StopEffect()
{
    waitForFinish.Init(Bind<&Downpour::Stopped>(this), engine::CountWaiterMode::WaitForGo);
    waitForFinish.Wait();
    fadeTween.Init(Bind<&Downpour::Fade>(this), SimpleTween::EaseLinear, Alpha(), 0, Alpha());
    fadeTween.OnFinish = Bind(&waitForFinish, [this] { waitForFinish.WaitDone(); });
    // Counted before the rains are turned off, so an end reported at once has its wait. The
    // splashes are not turned off themselves but are waited for too.
    for (const ParticleSystem* system : {farRain.Get(), rain.Get(), splash.Get()})
        if (!system->FullyInactive())
            waitForFinish.Wait();
    rain->Deactivate();
    farRain->Deactivate();
    waitForFinish.Go();
}

void Downpour::Stopped()
{
    // These tweens renew themselves and would go on changing the rain after its end.
    windTween.Stop();
    rateTween.Stop();
    OnDone(*this);
}

// --- Wind and strength

void Downpour::StartWindTween()
{
    windTween.Init(
        Bind<&Downpour::SetWind>(this), SimpleTween::QuadEaseInOut, wind, look.Wind.Choose(), look.WindTime.Choose());
    windTween.OnFinish = Bind<&Downpour::StartWindTween>(this);
}

void Downpour::SetWind(float to)
{
    constexpr float slantSpeed = 1600; // what the drops lean by
    wind = to;
    Area& area = controller->GetArea();
    // The scrolling of the background counts as wind from the front, so the drops seem to stay in
    // the world while the party moves. Without an active area only the wind itself counts.
    const float x = wind - (area.Active() ? area.GetParalaxBackground().Speed() * 10 : 0);
    rain->ExtraVelocityLerp.SetOverride({x, 0});
    // Half the drift makes the far layer look more distant.
    farRain->ExtraVelocityLerp.SetOverride({x / 2, 0});
    // The angle of a fall of 1600 against the sideways speed, in degrees. With Upright at 90, an x
    // of 0 gives a lean of 0 and an x of 1600 gives 45.
    const float lean = look.Upright - std::atan2(slantSpeed, x) * 57.29578f;
    rain->RotationLerp.SetOverride(lean);
    farRain->RotationLerp.SetOverride(lean);
    if (look.SplashesLean)
        splash->RotationLerp.SetOverride(lean);
}

void Downpour::StartRateTween(float timeFactor)
{
    // Begins at the present rate, so the strength never jumps. With a factor of 1 and a random
    // part of 0.5 the change takes 5 seconds; a smaller factor shortens it towards 3.
    rateTween.Init(Bind<&Downpour::SetRate>(this), SimpleTween::QuadEaseInOut, rain->SpawnRate,
        DropsPerSecond().Choose(), 3 + 4 * timeFactor * engine::LooksPart());
    rateTween.OnFinish = Bind(this, [this] { StartRateTween(1); });
}

void Downpour::SetRate(float to)
{
    rain->SpawnRate = to;
    farRain->SpawnRate = 2 * to;
}

}
