#include "game/visuals/effects/rain_effect.h"

#include "engine/core/sound_player.h"
#include "engine/core/util/looks_random.h"
#include "engine/display/sprite/simple_sprite.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/user/account/user_options.h"
#include "game/visuals/background/paralax_background.h"
#include "game/visuals/effects/lightning_effect.h"
#include "game/visuals/effects/particle_system.h"
#include "platform/sound/audio_source.h"

namespace game
{

namespace
{

using engine::LooksPart;

constexpr float FallSpeed = 1200;
constexpr float SlantSpeed = 1600; // what the streaks lean by
constexpr float GroundHeight = 140; // the streaks end so far above the bottom
constexpr float TimeBetweenBursts = 5;
constexpr float FlashTime = 0.45f;
constexpr std::int32_t RainSound = 128;

Color Dusk(float alpha)
{
    return {0.18f, 0.2f, 0.36f, alpha};
}

void MakeStreaks(ParticleSystem& streaks)
{
    streaks.SetParticleGraphic("Effect_Rain");
    streaks.SortFromPosition = true;
    streaks.RemoveDrawablesWhenDone = false;
}

bool FlashesAllowed()
{
    return !UserOptions::Instance().DisableFlashingEffects;
}

}

RainEffect::RainEffect()
    : darkBackground(New<engine::Drawable>()),
      farRain(New<ParticleSystem>()),
      rain(New<ParticleSystem>()),
      splash(New<ParticleSystem>()),
      lightning(New<LightningEffect>())
{
    SetMouseEnabled(false);
    SetMouseChildren(false);
    MakeStreaks(*farRain);
    farRain->SetTimeToLive(10);
    farRain->SpawnRate = 300;
    farRain->InitialVelocity = {0, 700};
    farRain->VelocityJitter = {0, 180};
    farRain->BaseScaleX = 0.2f;
    farRain->BaseScaleY = 0.4f;
    farRain->ScaleJitter = 0.15f;

    MakeStreaks(*rain);
    rain->SpawnRate = 150;
    rain->InitialVelocity = {0, FallSpeed};
    rain->VelocityJitter = {0, 280};
    rain->BaseScaleX = 0.5f;
    rain->BaseScaleY = 1.4f;
    rain->ScaleJitter = 0.5f;
    rain->AddParticleFinishSpawner(*splash);

    splash->SetParticleGraphic("Effect_Rain_Splash");
    splash->SetTimeToLive(-1);
    splash->DoneOnFinishAnimation = true;
    splash->RemoveDrawablesWhenDone = false;
    splash->SetBaseScale(1.4f);
    splash->ScaleJitter = 0.5f;

    addChild(darkBackground);
    for (ParticleSystem* system : {farRain.Get(), rain.Get(), splash.Get()}) {
        addChild(&system->ParticleLayer());
        addChild(system);
        system->OnFinished = Bind(&waitForFinish, [this] { waitForFinish.WaitDone(); });
    }
    SetAlpha(0);
    UserOptions::Instance().OnDisableFlashingEffectsChanged.Add(Bind<&RainEffect::FlashingOptionChanged>(this));
}

void RainEffect::Resize(std::int32_t width, std::int32_t height)
{
    const float w = float(width);
    const float h = float(height);
    darkBackground->Sprite().SetAsBox(width + 2 * Beyond, std::int32_t(h * 0.8f), Dusk(0), Dusk(0.62f));
    darkBackground->SetX(-Beyond);
    rain->SpawnShape = ParticleSystem::GetBoxSpawnShape({-100, -300, w + 450, 200});
    rain->LiveArea = Rect{-400, -100, w + 800, h + 200};
    rain->SetTimeToLive((h - GroundHeight) / FallSpeed);
    farRain->SpawnShape = ParticleSystem::GetBoxSpawnShape({-100, -300, w + 200, 200});
    farRain->LiveArea = Rect{-400, 0, w + 800, h * 0.3f};
}

void RainEffect::StartEffect(const Json&)
{
    waitForFinish.Clear();
    fadeTween.Init(
        Bind<&RainEffect::Fade>(this), engine::SimpleTween::EaseLinear, Alpha(), 1, std::max(0.0f, 1 - Alpha()));
    if (!windTween.Active())
        StartWindTween();
    if (!rateTween.Active())
        StartRateTween(1);
    WaitToStartLightning();
    QuellaneGameInstance& party = controller->GameInstance();
    rain->Activate(&party);
    farRain->Activate(&party);
    if (!party.IsForgroundInstance())
        return;
    ambientSound = engine::SoundPlayer::Instance().PlaySound(RainSound, 0.5f, false);
    if (ambientSound)
        ambientSound->loop = true;
}

void RainEffect::StopEffect()
{
    waitForFinish.Init(Bind<&RainEffect::Stopped>(this), engine::CountWaiterMode::WaitForGo);
    waitForFinish.Wait();
    fadeTween.Init(Bind<&RainEffect::Fade>(this), engine::SimpleTween::EaseLinear, Alpha(), 0, Alpha());
    fadeTween.OnFinish = Bind(&waitForFinish, [this] { waitForFinish.WaitDone(); });
    StopLightning();
    for (const ParticleSystem* system : {farRain.Get(), rain.Get(), splash.Get()})
        if (!system->FullyInactive())
            waitForFinish.Wait();
    rain->Deactivate();
    farRain->Deactivate();
    waitForFinish.Go();
    if (ambientSound)
        ambientSound->Stop();
    ambientSound = nullptr;
}

void RainEffect::Stopped()
{
    windTween.Stop();
    rateTween.Stop();
    OnDone(*this);
}

// --- Wind and strength

void RainEffect::StartWindTween()
{
    windTween.Init(Bind<&RainEffect::SetWind>(this), engine::SimpleTween::QuadEaseInOut, wind, LooksPart() * -350 + 100,
        LooksPart() * 3 + 2);
    windTween.OnFinish = Bind<&RainEffect::StartWindTween>(this);
}

void RainEffect::SetWind(float to)
{
    wind = to;
    Area& area = controller->GetArea();
    const float x = wind - (area.Active() ? area.GetParalaxBackground().Speed() * 10 : 0);
    rain->ExtraVelocityLerp.SetOverride({x, 0});
    farRain->ExtraVelocityLerp.SetOverride({x / 2, 0});
    const float lean = 90 - std::atan2(SlantSpeed, x) * 57.29578f;
    rain->RotationLerp.SetOverride(lean);
    farRain->RotationLerp.SetOverride(lean);
}

void RainEffect::StartRateTween(float timeFactor)
{
    const float target = (LooksPart() * 220 + 40) * (useLightning ? 1 : 0.65f);
    rateTween.Init(Bind<&RainEffect::SetRate>(this), engine::SimpleTween::QuadEaseInOut, rain->SpawnRate, target,
        LooksPart() * 4 * timeFactor + 3);
    rateTween.OnFinish = Bind(this, [this] { StartRateTween(1); });
}

void RainEffect::SetRate(float to)
{
    rain->SpawnRate = to;
    farRain->SpawnRate = 2 * to;
}

// --- Lightning: bursts of one or more flashes

void RainEffect::SetLightning(bool to)
{
    useLightning = to;
    if (useLightning && FlashesAllowed())
        WaitToStartLightning();
    else
        StopLightning();
    StartRateTween(0.3f);
}

void RainEffect::FlashingOptionChanged()
{
    if (Active())
        SetLightning(useLightning);
}

void RainEffect::StopLightning()
{
    lightningTimer.Stop();
    flashTween.Stop();
    burstFollows = false;
    FlashDone();
}

void RainEffect::WaitToStartLightning()
{
    if (FlashesAllowed())
        lightningTimer.Start(TimeBetweenBursts, Bind<&RainEffect::StartBurst>(this));
}

void RainEffect::StartBurst()
{
    burstFollows = true;
    flashChance = 2; // the first flash always comes
    FlashPerhaps();
}

void RainEffect::DoLightningNow()
{
    if (!FlashesAllowed())
        return;
    flashChance = 2;
    burstFollows = burstFollows || (useLightning && lightningTimer.Active());
    FlashPerhaps();
}

void RainEffect::FlashPerhaps()
{
    if (flashChance >= LooksPart()) {
        DoSingleLightningStrike();
        flashChance *= std::min(0.85f, LooksPart() * 0.4f + 0.25f);
        const float wait = (LooksPart() * 0.05f + 0.1f) * ((1 - flashChance) * 0.25f + 0.1f);
        lightningTimer.Start(wait, Bind<&RainEffect::WaitForNextFlash>(this));
    } else if (std::exchange(burstFollows, false))
        WaitToStartLightning();
}

void RainEffect::WaitForNextFlash()
{
    lightningTimer.Start(LooksPart() * 0.15f + 0.08f, Bind<&RainEffect::FlashPerhaps>(this));
}

void RainEffect::DoSingleLightningStrike()
{
    if (!FlashesAllowed() || !controller)
        return;
    FlashDone();
    controller->GameScreen().GameWorldLayer().AddLiveEffect(lightning);
    Flash(0);
    flashTween.Init(Bind<&RainEffect::Flash>(this), engine::SimpleTween::EaseLinear, 0, 1, FlashTime);
    flashTween.OnFinish = Bind<&RainEffect::FlashDone>(this);
}

void RainEffect::Flash(float time)
{
    lightning->ApplyPercent
        = time < 0.05f ? 1 : 0.6f * std::pow(std::clamp(1 - (time - 0.3f) / 0.7f, 0.0f, 1.36f), 3.7f);
}

void RainEffect::FlashDone()
{
    if (engine::Drawable* lit = lightning->Target())
        lit->RemoveLiveEffect(lightning);
}

}
