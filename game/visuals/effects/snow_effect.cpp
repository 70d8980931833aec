/*
 * Lets near and far flakes fall over the screen, blows them about in gusts, and bakes a snowy look
 * into the scenery if snow is to lie. StartEffect fades the node in and starts the particle
 * systems, a spawn rate that wanders between targets, and the loop of WaitForGust, StartGust and
 * EndGust. StopEffect fades out, and waitForFinish gathers the ends of the fade and of the
 * particle systems before Stopped reports through OnDone.
 */
#include "game/visuals/effects/snow_effect.h"

#include "engine/core/util/looks_random.h"
#include "engine/display/effects/stock_effects.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/visuals/background/paralax_background.h"
#include "game/visuals/background/scrolling_background_layer.h"
#include "game/visuals/effects/ground_snow_effect.h"
#include "game/visuals/effects/particle_system.h"
#include "game/visuals/effects/rime_snow_effect.h"

namespace game
{

namespace
{

using engine::LooksPart;

constexpr float GustPause = 4;
constexpr float GustTime = 1.2f; // to its full strength, and back
constexpr float FarRate = 2.7f; // times that of the near flakes

void MakeFlakes(ParticleSystem& flakes)
{
    const std::array<std::string, 2> graphics{"Effect_Snowflake1", "Effect_Snowflake2"};
    flakes.SetParticleGraphics(graphics);
    flakes.SetTimeToLive(6);
    flakes.SortFromPosition = true;
    flakes.RemoveDrawablesWhenDone = false;
}

}

SnowEffect::SnowEffect(GroundSnow ground)
    : farSnow(New<ParticleSystem>()),
      snow(New<ParticleSystem>()),
      ground(ground),
      groundSnow(New<GroundSnowEffect>()),
      coldTint(New<engine::BasicTintEffect>())
{
    SetMouseEnabled(false);
    SetMouseChildren(false);
    MakeFlakes(*farSnow);
    farSnow->SpawnRate = 180;
    farSnow->InitialVelocity = {0, 100};
    farSnow->VelocityJitter = {150, 30};
    farSnow->AlphaLerp.SetOverride(0.55f);
    farSnow->SetBaseScale(0.5f);
    farSnow->ScaleJitter = 0.15f;

    MakeFlakes(*snow);
    snow->SpawnRate = 50;
    snow->InitialVelocity = {0, 175};
    snow->VelocityJitter = {250, 60};
    snow->AlphaLerp.SetOverride(0.7f);
    snow->ScaleJitter = 0.35f;
    // A negative x mirrors the flake, so going from 1 to -1 and back looks like a full turn. Four
    // turns of eight keys give 32 keys over its life.
    for (std::int32_t turn = 0; turn < 4; ++turn) // flips over while it falls
        for (const float x : {0.9f, 0.0f, -0.9f, -1.0f, -0.9f, 0.0f, 0.9f, 1.0f})
            snow->ScaleLerp.Add({x, 1});

    for (ParticleSystem* system : {farSnow.Get(), snow.Get()}) {
        addChild(&system->ParticleLayer());
        addChild(system);
        // Both systems report to the same waiter, which StopEffect sets up to count them.
        system->OnFinished = Bind(&waitForFinish, [this] { waitForFinish.WaitDone(); });
    }
    SetAlpha(0);
}

RimeSnowEffect::RimeSnowEffect() : SnowEffect(GroundSnow::None)
{
    farSnow->SpawnRate = 3200;
    snow->SpawnRate = 800;
}

// The far flakes live in a shallower area: at a height of 1000 theirs ends at y 300, which keeps
// them in the upper part of the screen.
void SnowEffect::Resize(std::int32_t width, std::int32_t height)
{
    const float w = float(width);
    const float h = float(height);
    snow->SpawnShape = ParticleSystem::GetBoxSpawnShape({-100, -200, w + 450, 200});
    snow->LiveArea = Rect{-400, -100, w + 800, h + 200};
    farSnow->SpawnShape = ParticleSystem::GetBoxSpawnShape({-100, -200, w + 200, 200});
    farSnow->LiveArea = Rect{-400, 0, w + 800, h * 0.3f};
}

void SnowEffect::StartEffect(const Json& details)
{
    // Drops a stop that is still under way, so that its late end doesn't report this new run as
    // done.
    waitForFinish.Clear();
    // The fade goes on from the present alpha at the same pace: from 0.3 it takes 0.7 seconds,
    // from 1 none.
    fadeTween.Init(
        Bind<&SnowEffect::Fade>(this), engine::SimpleTween::EaseLinear, Alpha(), 1, std::max(0.0f, 1 - Alpha()));
    // StopEffect leaves this tween running until Stopped, so after a quick restart it may still be
    // active and simply carries on.
    if (!rateTween.Active())
        StartRateTween();
    std::optional<Color> tint;
    if (details.Has("snow_tint"_sym))
        tint = Color::Parse(SafeRead::GetString(details, "snow_tint"_sym, "#FFFFFF"));
    for (ParticleSystem* system : {farSnow.Get(), snow.Get()}) {
        // Without this, a tint from an earlier start would stay when the new details have none.
        system->TintLerp.ClearOverride();
        if (tint)
            system->TintLerp.SetOverride(*tint);
        system->Activate(&controller->GameInstance());
    }
    WaitForGust();
    if (ground == GroundSnow::Lies)
        ShowGroundSnow();
}

void SnowEffect::StopEffect()
{
    // One wait stands for the fade and one for each system that still has something going. Go
    // follows once they have been counted, so a part that ends at once can't complete the count
    // too soon.
    waitForFinish.Init(Bind<&SnowEffect::Stopped>(this), engine::CountWaiterMode::WaitForGo);
    waitForFinish.Wait();
    fadeTween.Init(Bind<&SnowEffect::Fade>(this), engine::SimpleTween::EaseLinear, Alpha(), 0, Alpha());
    fadeTween.OnFinish = Bind(&waitForFinish, [this] { waitForFinish.WaitDone(); });
    gustTimer.Stop();
    gustTween.Stop();
    for (ParticleSystem* system : {farSnow.Get(), snow.Get()}) {
        if (!system->FullyInactive())
            waitForFinish.Wait();
        system->Deactivate();
    }
    waitForFinish.Go();
    if (ground == GroundSnow::Lies)
        HideGroundSnow();
}

void SnowEffect::Stopped()
{
    rateTween.Stop();
    OnDone(*this);
}

// Each run starts at the present rate and, when done, picks a new target and duration. If
// LooksPart gives 0.5 both times, the near rate moves to 30 in 5 seconds and the far one to 81.
void SnowEffect::StartRateTween()
{
    rateTween.Init(Bind<&SnowEffect::SetRate>(this), engine::SimpleTween::QuadEaseInOut, snow->SpawnRate,
        LooksPart() * 40 + 10, LooksPart() * 4 + 3);
    rateTween.OnFinish = Bind<&SnowEffect::StartRateTween>(this);
}

void SnowEffect::SetRate(float to)
{
    snow->SpawnRate = to;
    farSnow->SpawnRate = FarRate * to;
}

// --- Gusts

void SnowEffect::WaitForGust()
{
    SetGust(0); // the last weather may have ended in one
    gustTimer.Start(GustPause, Bind<&SnowEffect::StartGust>(this));
}

void SnowEffect::StartGust()
{
    // Flakes fall towards positive y, so the negative value lifts them. Squaring makes strong
    // lifts rarer: a part of 0.5 gives -25, not -50. Sideways, 0.5 gives 0 and 0.9 gives 200 to
    // the right.
    const float up = LooksPart();
    gust = {LooksPart() * 500 - 250, -up * up * 100};
    gustTween.Init(Bind<&SnowEffect::SetGust>(this), engine::SimpleTween::QuadEaseIn, 0, 1, GustTime);
    gustTween.OnFinish = Bind<&SnowEffect::EndGust>(this);
}

// Takes the same gust back to nothing, then hands over to the pause, which closes the loop.
// StopEffect has to stop both timer and tween, as either would start the next step.
void SnowEffect::EndGust()
{
    gustTween.Init(Bind<&SnowEffect::SetGust>(this), engine::SimpleTween::QuadEaseOut, 1, 0, GustTime);
    gustTween.OnFinish = Bind<&SnowEffect::WaitForGust>(this);
}

void SnowEffect::SetGust(float strength)
{
    snow->AccelerationLerp.SetOverride(gust * strength);
    farSnow->AccelerationLerp.SetOverride(gust * strength);
}

// --- Ground. The looks are baked once into each piece of the scenery.

void SnowEffect::ShowGroundSnow()
{
    // The preprocessors get the layer's pieces one at a time, so the looks are applied per piece
    // and not to the layer as a whole.
    ParalaxBackground& scenery = controller->GetArea().GetParalaxBackground();
    scenery.CenterLayer().AddBackgroundPreprocessor(Bind<&SnowEffect::AddGroundSnow>(this));
    scenery.MidLayer().AddBackgroundPreprocessor(Bind<&SnowEffect::AddColdTint>(this));
    scenery.FarLayer().AddBackgroundPreprocessor(Bind<&SnowEffect::AddColdTint>(this));
}

void SnowEffect::HideGroundSnow()
{
    // The list is emptied before the loop, so the next start begins with none. It holds weak
    // references, because the scenery may have dropped a piece in the meantime.
    for (const Weak<engine::Drawable>& chunk : std::exchange(snowyChunks, {})) {
        if (!chunk)
            continue;
        chunk->RemoveBakedFrame();
        chunk->SetAdditionalMouseRect({});
    }
    // These bindings have to match those of ShowGroundSnow, layer by layer, to be found again.
    ParalaxBackground& scenery = controller->GetArea().GetParalaxBackground();
    scenery.CenterLayer().RemoveBackgroundPreprocessor(Bind<&SnowEffect::AddGroundSnow>(this));
    scenery.MidLayer().RemoveBackgroundPreprocessor(Bind<&SnowEffect::AddColdTint>(this));
    scenery.FarLayer().RemoveBackgroundPreprocessor(Bind<&SnowEffect::AddColdTint>(this));
}

void SnowEffect::AddGroundSnow(ScrollingBackgroundLayer& layer, engine::Drawable& chunk)
{
    // coldTint is shared with AddColdTint, so each of the two sets all three values before it
    // bakes.
    coldTint->Tint = {0.7882353f, 0.83137256f, 1, 1};
    coldTint->HSVPreMult = {1, 0.59f, 1.12f};
    coldTint->HSVPostMult = {1, 1, 1.22f};
    groundSnow->SnowPercent = 1;
    chunk.AddLiveEffect(coldTint);
    chunk.AddLiveEffect(groundSnow);
    // The bounds are taken before the bake and kept as a mouse rectangle, so the piece still
    // answers to the mouse over its former area.
    const Rect bounds = chunk.GetBounds();
    chunk.BakeLiveEffects(true);
    chunk.SetAdditionalMouseRect(bounds);
    snowyChunks.push_back(&chunk);
    layer.BackgroundClipsNeedReload();
}

void SnowEffect::AddColdTint(ScrollingBackgroundLayer&, engine::Drawable& chunk)
{
    coldTint->Tint = {0.5254902f, 0.59607846f, 0.85490197f, 1};
    coldTint->HSVPreMult = {1, 0.18f, 1.21f};
    coldTint->HSVPostMult = {1, 0.61f, 1.24f};
    chunk.AddLiveEffect(coldTint);
    chunk.BakeLiveEffects(true);
}

}
