/*
 * Greys and brightens the game world with two live effects while clouds drift over it. StartEffect
 * fills the sky, then a timer that starts itself again brings more clouds. Each cloud has a tween
 * in one group, so a single time scale, set every frame, speeds them all up or down. The list of
 * clouds decides who returns a cloud to the pool: its own finish, or StopEffect for those still on
 * their way.
 */
#include "game/visuals/effects/fog_effect.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/looks_random.h"
#include "engine/display/effects/stock_effects.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/visuals/background/paralax_background.h"

namespace game
{

namespace
{

using engine::LooksPart;

constexpr float FullFog = 0.75f;
constexpr float Brighter = 0.2f;
constexpr float SkyTime = 15; // of clouds that are there from the start

// Squaring the part makes short waits more frequent. At 100 percent of particles a wait is 0.3 to
// 1.3 seconds, at 50 percent twice that, and from 10 percent down ten times, also for 0.
float TimeToNextCloud()
{
    const float part = LooksPart();
    const float fewer = 100 / float(std::max(1, GameSettings::Instance().PercentOfParticlesSpawned));
    return (part * part + 0.3f) * std::clamp(fewer, 1.0f, 10.0f);
}

float Between(float from, float to, float part)
{
    return from + (to - from) * part;
}

}

FogEffect::FogEffect() : fog(New<engine::GreyscaleEffect>()), tint(New<engine::BasicTintEffect>())
{
    SetMouseEnabled(false);
    SetMouseChildren(false);
    SetTintStrength(1);
}

void FogEffect::Resize(std::int32_t, std::int32_t)
{
    // The size is read from the settings and not from the arguments, which is why StartEffect can
    // pass zeros.
    fog->OverrideBounds = tint->OverrideBounds = engine::EngineSettings::Instance().ScreenRect();
}

void FogEffect::SetTintStrength(float strength)
{
    // A strength of 0.5 gives an amount of 0.375 and a tint of 1.1; 0 leaves the tint at 1.
    fog->Amount = FullFog * strength;
    const float bright = 1 + Brighter * strength;
    tint->Tint = {bright, bright, bright, 1};
}

void FogEffect::StartEffect(const Json& details)
{
    tintStrength = SafeRead::Float(details, "tint_strength"_sym);
    Resize(0, 0);
    engine::Drawable& world = controller->GameScreen().GameWorldLayer();
    world.AddLiveEffect(fog);
    world.AddLiveEffect(tint);

    // Acts as if clouds had been coming for 15 seconds, each given its age. High ones need only 10
    // to 15 seconds for their way, so the oldest may be over already and DoCloud leaves them out.
    for (float passed = 0; passed < SkyTime; passed += TimeToNextCloud())
        SpawnCloud(passed);
    cloudTimer.Start(TimeToNextCloud(), Bind<&FogEffect::CloudDue>(this));

    float faster = 0.6f * LooksPart() - 0.3f;
    // Keeps the speed at least 0.1 away from 0.8, so it ends between 0.5 and 0.7 or between 0.9
    // and 1.1. The tween starts from the speed that the last run left.
    if (std::abs(faster) < 0.1f)
        faster = faster < 0 ? -0.1f : 0.1f;
    speedTween.Init(Bind<&FogEffect::SetSpeed>(this), engine::SimpleTween::EaseLinear, fogSpeed, 0.8f + faster,
        5 + 8 * LooksPart());
    // The clouds spawned above took the former fadedIn, so they are hidden here before the tween's
    // first step.
    FadeIn(0);
    fadeInTween.Init(Bind<&FogEffect::FadeIn>(this), engine::SimpleTween::EaseLinear, 0, 1, 1);
    engine::EnterFrameManager::Instance().Add(this, Bind<&FogEffect::UpdateSpeed>(this));
}

void FogEffect::StopEffect()
{
    engine::EnterFrameManager::Instance().Remove(this);
    engine::Drawable& world = controller->GameScreen().GameWorldLayer();
    world.RemoveLiveEffect(fog);
    world.RemoveLiveEffect(tint);
    speedTween.Stop();
    fadeInTween.Stop();
    cloudTimer.Stop();
    // The tweens go before the clouds, so that none moves a drawable that is back in the pool.
    cloudTweens.Clear();
    for (const Ref<engine::Drawable>& cloud : std::exchange(clouds, {})) {
        cloud->RemoveFromParent();
        ReturnPoolDrawable(cloud);
    }
}

void FogEffect::FadeIn(float part)
{
    // Kept for clouds that spawn during the fade.
    fadedIn = part;
    SetTintStrength(tintStrength * part);
    for (const Ref<engine::Drawable>& cloud : clouds)
        cloud->SetAlphaMultiplier(part);
}

void FogEffect::SetSpeed(float to)
{
    fogSpeed = to;
}

// The clouds fly by faster while the party walks.
void FogEffect::UpdateSpeed(float)
{
    Area& area = controller->GetArea();
    const float walking = area.Active() ? area.GetParalaxBackground().Speed() : 0;
    // A background speed of 75 adds 1, so at a fogSpeed of 0.8 the clouds then move at 1.8.
    cloudTweens.SetTimeScale(walking / 75 + fogSpeed);
}

void FogEffect::CloudDue()
{
    SpawnCloud(0);
    cloudTimer.Start(TimeToNextCloud(), Bind<&FogEffect::CloudDue>(this));
}

std::span<const std::string> FogEffect::CloudGraphics() const
{
    static const std::array<std::string, 2> names{"Effect_FluffyCloud1", "Effect_FluffyCloud2"};
    return names;
}

void FogEffect::SpawnCloud(float passedTime)
{
    OstvarsGameScreen& screen = controller->GameScreen();
    if (LooksPart() < 0.4f) // high
        DoCloud(screen.FullScreenEffectLayer(), 10 + 5 * LooksPart(), passedTime, 0.2f, 0.3f + 0.3f * LooksPart(),
            5 + 0.4f * LooksPart(), 7 + 0.4f * LooksPart(), 40 * LooksPart() - 20, 10 * LooksPart(),
            650 + 200 * LooksPart(), 650 + 200 * LooksPart(), {300, 0});
    else { // low, between the characters
        // One scale and one height for both ends: low clouds fly level and only fade, while high
        // ones also grow, turn and may climb or sink.
        const float scale = 1 + 0.5f * LooksPart();
        const float y = 250 + 600 * LooksPart();
        DoCloud(screen.CharacterLayer(), 24 + 6 * LooksPart(), passedTime, 0.1f, 0.1f + 0.2f * LooksPart(), scale,
            scale, 0, 0, y, y, {240 * LooksPart() - 200, 0});
    }
}

void FogEffect::DoCloud(engine::Drawable& layer, float cloudTime, float passedTime, float endRangeTime, float maxAlpha,
    float minScale, float maxScale, float baseRotation, float rotationVariance, float yStart, float yEnd,
    Vector2 xBounds)
{
    const std::span<const std::string> graphics = CloudGraphics();
    if (cloudTime <= passedTime || graphics.empty() || controller->GameInstance().IsHeadless())
        return;
    const Ref<engine::Drawable> cloud = GetPoolDrawable();
    cloud->LoadFromGraphicName(graphics[std::size_t(engine::LooksRandom().Next(0, std::int32_t(graphics.size())))]);
    cloud->SetMouseEnabled(false);
    cloud->play();
    layer.addChild(cloud);
    clouds.push_back(cloud);
    // Brings the screen's width into the layer's units: 1200 at a scale of 1.5 is 800.
    const float width
        = float(engine::EngineSettings::Instance().ScreenWidth) / controller->GameScreen().PlayAreaScale();

    // The weak reference keeps the tween from holding the cloud alive.
    const auto move = [=, cloud = Weak<engine::Drawable>(cloud)](float part) {
        if (!cloud)
            return;
        float there = 1; // how far it has appeared
        const float end = std::min(part, 1 - part) / endRangeTime;
        // Fast at first, then gentle: with an endRangeTime of 0.2, a part of 0.05 gives an end of
        // 0.25 and a there of about 0.44.
        if (end < 1)
            there = 1 - (1 - end) * (1 - end);
        const float scale = Between(minScale, maxScale, there);
        const float y = Between(yStart, yEnd, part);
        // With a width of 1000, a bound of 300 leads from 1300 to -300, beyond both edges; a
        // negative bound of -200 leads from 800 to 200, within the screen.
        cloud->SetXYUnrounded(Between(width + xBounds.x, -xBounds.x, part), y);
        cloud->SetRotation(Between(baseRotation - rotationVariance, baseRotation + rotationVariance, part));
        cloud->SetScale(scale);
        cloud->SetZ(y + 30 * scale);
        cloud->SetAlpha(there * maxAlpha);
    };
    const auto finish = [this, cloud = Weak<engine::Drawable>(cloud)] {
        const Ref<engine::Drawable> gone = cloud.Get();
        // Only the one who takes the cloud off the list may return it, so it can't reach the pool
        // twice.
        if (std::erase(clouds, gone) == 0)
            return;
        gone->RemoveFromParent();
        ReturnPoolDrawable(gone);
    };
    // A cloud 6 seconds into its 24 starts at 0.25 and has 18 seconds left.
    const float from = passedTime / cloudTime;
    // The fade of the whole effect uses the multiplier and move uses the alpha, so neither
    // overwrites the other.
    cloud->SetAlphaMultiplier(fadedIn);
    move(from);
    cloudTweens.AddNew(
        Bind(this, move), Bind(this, finish), engine::SimpleTween::EaseLinear, from, 1, cloudTime - passedTime);
}

}
