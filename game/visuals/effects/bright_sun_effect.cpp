/*
 * Lays a pale yellow additive light and rising sparkles over the screen and strengthens the
 * colours of the game world. StartEffect and StopEffect run the same fade in opposite directions
 * from the present alpha, so one can interrupt the other without a jump. After a stop,
 * waitForFinish holds OnDone back until the fade and the sparkles have both ended.
 */
#include "game/visuals/effects/bright_sun_effect.h"

#include "engine/display/effects/stock_effects.h"
#include "engine/display/sprite/simple_sprite.h"
#include "game/app/game_settings.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/visuals/effects/particle_system.h"

namespace game
{

namespace
{

constexpr float FullAlpha = 0.25f;
constexpr Color YellowWhite{1, 1, 0.8f, 1};

}

BrightSunEffect::BrightSunEffect()
    : light(New<engine::Drawable>()),
      sparkles(New<ParticleSystem>()),
      tint(New<engine::BasicTintEffect>())
{
    SetMouseEnabled(false);
    SetMouseChildren(false);
    light->SetAdditive(true);
    sparkles->SetParticleGraphic("Shop2BubbleGold1");
    sparkles->SetTimeToLive(1.5f);
    sparkles->SpawnRate = 0.5f * float(GameSettings::Instance().PercentOfParticlesSpawned);
    sparkles->OverrideParticleChanceOfSpawning = 1; // the rate holds the player's choice already
    sparkles->InitialVelocity = {};
    sparkles->ScaleJitter = 0.5f;
    // Each key is a value and then its time as a part of the life: alpha climbs to 1.2 halfway
    // through and falls back to 0.
    sparkles->AlphaLerp.Add(0, 0);
    sparkles->AlphaLerp.Add(1.2f, 0.5f);
    sparkles->AlphaLerp.Add(0, 1);
    sparkles->ScaleLerp.Add({0.5f, 0.5f}, 0);
    sparkles->ScaleLerp.Add({1, 1}, 1);
    sparkles->RemoveDrawablesWhenDone = false;
    sparkles->OnFinished = Bind(&waitForFinish, [this] { waitForFinish.WaitDone(); });
    addChild(light);
    addChild(&sparkles->ParticleLayer());
    addChild(sparkles);
    SetAlpha(0);
}

void BrightSunEffect::Resize(std::int32_t width, std::int32_t height)
{
    light->Sprite().SetAsBox(width + 2 * Beyond, height + 2 * Beyond, YellowWhite);
    light->SetPosition({-Beyond, -Beyond});
    sparkles->SpawnShape = ParticleSystem::GetBoxSpawnShape({0, 0, float(width), float(height)});
}

void BrightSunEffect::StartEffect(const Json&)
{
    // Drops the wait of an earlier stop, which could otherwise report a restarted effect as done.
    waitForFinish.Clear();
    // The time equals the alpha still missing, so the speed is the same from any start: 0.25
    // seconds from 0, but 0.15 seconds from 0.1.
    fadeTween.Init(Bind<&BrightSunEffect::Fade>(this), engine::SimpleTween::EaseLinear, Alpha(), FullAlpha,
        std::max(0.0f, FullAlpha - Alpha()));
    controller->GameScreen().GameWorldLayer().AddLiveEffect(tint);
    sparkles->Activate(&controller->GameInstance());
}

void BrightSunEffect::Fade(float alpha)
{
    SetAlpha(alpha);
    // Raises only the saturation, from 1 up to 1.25 at full alpha.
    tint->HSVPreMult = {1, 1 + alpha, 1};
}

void BrightSunEffect::StopEffect()
{
    // Nothing completes before Go, so a fade that ends at once cannot finish the wait while the
    // sparkles are still uncounted.
    waitForFinish.Init(Bind<&BrightSunEffect::Stopped>(this), engine::CountWaiterMode::WaitForGo);
    waitForFinish.Wait();
    controller->GameScreen().GameWorldLayer().RemoveLiveEffect(tint);
    fadeTween.Init(Bind<&BrightSunEffect::Fade>(this), engine::SimpleTween::EaseLinear, Alpha(), 0, Alpha());
    fadeTween.OnFinish = Bind(&waitForFinish, [this] { waitForFinish.WaitDone(); });
    // Sparkles that have already ended would not report again, and waiting for them would keep the
    // effect from ever being done.
    if (!sparkles->FullyInactive()) {
        waitForFinish.Wait();
        sparkles->Deactivate();
    }
    waitForFinish.Go();
}

void BrightSunEffect::Stopped()
{
    OnDone(*this);
}

}
