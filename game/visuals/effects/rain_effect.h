#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "game/visuals/effects/downpour.h"
#include "game/visuals/forward.h"

namespace platform
{
class AudioSource;
}

namespace game
{

// Rain whose wind and strength wander. It begins as a thunderstorm; SetLightning(false) makes it plain rain. Reached by
// controller->GetFullScreenEffect<RainEffect>() while it runs.
class RainEffect : public Downpour
{
public:
    RainEffect();
    void Resize(std::int32_t width, std::int32_t height) override;
    void SetLightning(bool);
    bool UseLightning() const { return useLightning; }
    void DoLightningNow(); // some flashes, in any rain
    void DoSingleLightningStrike();

protected:
    void StartEffect(const Json& details) override;
    void StopEffect() override;
    Range DropsPerSecond() const override;

private:
    void StartAmbientSound();
    void StopAmbientSound();
    void FadeAmbientSound(float to);
    void SetAmbientVolume(float);
    void AmbientSoundFaded();
    void FlashingOptionChanged();
    void StopLightning();
    void WaitToStartLightning();
    void StartBurst();
    void FlashPerhaps();
    void WaitForNextFlash();
    void Flash(float time);
    void FlashDone();

    const Ref<LightningEffect> lightning;
    engine::SimpleTween flashTween;
    engine::SimpleTimer lightningTimer;
    Ref<platform::AudioSource> ambientSound;
    engine::SimpleTween ambientTween;
    float ambientVolume = 0; // share of the user's
    float flashChance = 0; // of the next flash of a burst
    bool useLightning = false;
    bool burstFollows = false; // another one, after this
};

}
