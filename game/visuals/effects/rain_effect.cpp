/*
 * Adds a darkened sky, a looping sound and lightning to Downpour. One timer drives the lightning:
 * after a wait StartBurst calls FlashPerhaps, which strikes and comes back through
 * WaitForNextFlash until a roll fails, and then the next wait begins. flashChance and burstFollows
 * carry the state of a burst between these calls. The user's option on flashing effects is asked
 * before each wait and each strike, and a change of it takes effect during the rain.
 */
#include "game/visuals/effects/rain_effect.h"

#include "engine/core/i_sound_effect.h"
#include "engine/core/sound_player.h"
#include "engine/core/util/looks_random.h"
#include "engine/display/sprite/simple_sprite.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/user/account/user_options.h"
#include "game/visuals/effects/lightning_effect.h"
#include "game/visuals/effects/particle_system.h"
#include "platform/sound/audio_source.h"

namespace game
{

namespace
{

using engine::LooksPart;

constexpr float GroundHeight = 140; // the streaks end so far above the bottom
constexpr float TimeBetweenBursts = 5;
constexpr float FlashTime = 0.45f;
constexpr std::int32_t RainSound = 128;
constexpr float AmbientFadeTime = 0.5f;

Color Dusk(float alpha)
{
    return {0.25f, 0.25f, 0.25f, alpha};
}

bool FlashesAllowed()
{
    return !UserOptions::Instance().DisableFlashingEffects;
}

}

RainEffect::RainEffect()
    : Downpour({.Drop = "Effect_Rain", .Splash = "Effect_Rain_Splash", .Wind = {-250, 100}, .WindTime = {2, 5}}),
      lightning(New<LightningEffect>())
{
    farRain->SetTimeToLive(10);
    for (ParticleSystem* const streaks : {farRain.Get(), rain.Get()})
        streaks->TintLerp.SetOverride({0.7f, 0.7f, 0.7f, 1});
    UserOptions::Instance().OnDisableFlashingEffectsChanged.Add(Bind<&RainEffect::FlashingOptionChanged>(this));
}

void RainEffect::Resize(std::int32_t width, std::int32_t height)
{
    const float w = float(width);
    const float h = float(height);
    darkBackground->Sprite().SetAsBox(width + 2 * Beyond, std::int32_t(h * 0.8f), Dusk(0), Dusk(0.85f));
    darkBackground->SetX(-Beyond);
    rain->SpawnShape = ParticleSystem::GetBoxSpawnShape({-100, -300, w + 450, 200});
    rain->LiveArea = Rect{-400, -100, w + 800, h + 200};
    // Life is distance by speed: on a screen 1000 high a streak falls for 860.
    rain->SetTimeToLive((h - GroundHeight) / FallSpeed);
    farRain->SpawnShape = ParticleSystem::GetBoxSpawnShape({-100, -300, w + 200, 200});
    farRain->LiveArea = Rect{-400, 0, w + 800, h * 0.3f};
}

void RainEffect::StartEffect(const Json& details)
{
    Downpour::StartEffect(details);
    WaitToStartLightning();
    if (controller->GameInstance().IsForgroundInstance())
        StartAmbientSound();
}

// The sound isn't cut off here: it fades out after the rain has stopped, and AmbientSoundFaded
// then lets go of it.
void RainEffect::StopEffect()
{
    useLightning = false; // other things than weather may bring the next rain
    StopLightning();
    StopAmbientSound();
    Downpour::StopEffect();
}

// --- Its sound

void RainEffect::StartAmbientSound()
{
    if (!ambientSound) { // otherwise it is still fading out
        ambientSound = engine::SoundPlayer::Instance().PlaySound(RainSound, 0.5f, false);
        // Without a source there is nothing to fade and no handler to add; StopAmbientSound
        // returns early in the same case.
        if (!ambientSound)
            return;
        ambientSound->loop = true;
        // Also resets ambientVolume, from which the fade below starts.
        SetAmbientVolume(0);
    }
    FadeAmbientSound(1);
    // The rain itself lasts until the next area, but nobody should hear it on the map or in another party's battle.
    controller->ActiveCampaign().EventDispatcher().GameControllerPreDeactivate.Add(
        Bind<&RainEffect::StopAmbientSound>(this));
}

void RainEffect::StopAmbientSound()
{
    if (!ambientSound)
        return;
    controller->ActiveCampaign().EventDispatcher().GameControllerPreDeactivate.Remove(
        Bind<&RainEffect::StopAmbientSound>(this));
    FadeAmbientSound(0);
    ambientTween.OnFinish = Bind<&RainEffect::AmbientSoundFaded>(this);
}

// Starts from the volume reached so far, so that turning round in the middle of a fade makes no
// jump.
void RainEffect::FadeAmbientSound(float to)
{
    ambientTween.Stop();
    ambientTween.UseRealTime = true;
    ambientTween.Init(
        Bind<&RainEffect::SetAmbientVolume>(this), engine::SimpleTween::EaseLinear, ambientVolume, to, AmbientFadeTime);
}

// Multiplies the user's volume, the sound's own and the fade: 0.8, 0.5 and 0.5 give 0.2. A sound
// that isn't in the table counts as 1. Needs ambientSound to be set.
void RainEffect::SetAmbientVolume(float to)
{
    ambientVolume = to;
    const engine::SoundPlayer& player = engine::SoundPlayer::Instance();
    const auto* const sound = player.IDTable.Find(RainSound);
    const auto loudness = static_cast<float>(sound ? std::clamp((*sound)->Volume(), 0.0, 1.0) : 1);
    ambientSound->SetVolume(player.SoundVolume() * loudness * to);
}

void RainEffect::AmbientSoundFaded()
{
    ambientSound->Stop();
    ambientSound = nullptr;
}

Downpour::Range RainEffect::DropsPerSecond() const
{
    // Gives 40 to 260 drops with lightning, and 26 to 169 without.
    const float part = useLightning ? 1 : 0.65f;
    return {40 * part, 260 * part};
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
    // Takes off a flash that was cut short; its tween no longer will.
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

// Shares the timer with the regular bursts, so a pending wait is lost. burstFollows notes that,
// and FlashPerhaps starts the wait anew after the last flash. In plain rain nothing follows.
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
        // The first chance of 2 falls to between 0.5 and 1.3, so the second flash is often
        // certain; the third has at most 0.845. The wait stays positive even at 1.3, where its
        // second factor is 0.025.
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
    // The one lightning object is used for each strike, so it must leave its target before it is
    // added again.
    FlashDone();
    controller->GameScreen().GameWorldLayer().AddLiveEffect(lightning);
    Flash(0);
    flashTween.Init(Bind<&RainEffect::Flash>(this), engine::SimpleTween::EaseLinear, 0, 1, FlashTime);
    flashTween.OnFinish = Bind<&RainEffect::FlashDone>(this);
}

// Holds 1 up to a time of 0.05, leaps to about 1.86, and falls through 0.6 at 0.3 to 0 at 1. The
// clamp keeps the base of the power from going negative.
void RainEffect::Flash(float time)
{
    lightning->ApplyPercent
        = time < 0.05f ? 1 : 0.6f * std::pow(std::clamp(1 - (time - 0.3f) / 0.7f, 0.0f, 1.36f), 3.7f);
}

// Does nothing when the effect has no target, so callers needn't know whether a flash is running.
void RainEffect::FlashDone()
{
    if (engine::Drawable* lit = lightning->Target())
        lit->RemoveLiveEffect(lightning);
}

}
