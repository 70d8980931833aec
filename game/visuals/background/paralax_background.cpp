/*
 * Shows a scenery as five planes drawn over each other and scrolls them at speeds that SetSpeed
 * derives from a single one. The public ways to set a scenery lead to the private Init, which
 * loads the graphics, reads the speeds, starts the fade of an overlay and draws the darkening.
 * Layers report back through LayerLoaded. Pauses are kept in a dictionary by key, and its
 * callbacks stop and start the scrolling. Update moves the layers first, then the effect regions,
 * and drops regions that are no longer active.
 */
#include "game/visuals/background/paralax_background.h"

#include "base/text.h"
#include "engine/display/graphic_factory.h"
#include "engine/display/sprite/simple_sprite.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/battle/background_def.h"
#include "game/visuals/background/background_effect_region.h"
#include "game/visuals/background/scrolling_background_layer.h"
#include "platform/input/input.h"
#include "platform/input/key_code.h"

namespace game
{

namespace
{

constexpr std::int32_t ScrollSpeed = 30;
constexpr float UsualMidFactor = 0.56f;
constexpr float UsualFarFactor = 0.333f;
constexpr float DesignHeight = 1080;
constexpr std::int32_t StripWidth = 3000;
constexpr auto NightKey = platform::KeyCode(std::int32_t(platform::KeyCode::A) + 'n' - 'a');

Ref<ScrollingBackgroundLayer> MakeLayer(OstvarsGameController* controller, std::string_view name)
{
    const auto layer = New<ScrollingBackgroundLayer>(controller);
    layer->SetName(base::Concat("Paralax Background Layer (", name, ")"));
    return layer;
}

// Blends from white, which leaves a layer as it is, to the night colour. At percent 0.5 a night
// red of 0.2 gives 1 - 0.8 * 0.5 = 0.6.
Color AtNight(float percent, const Color& night)
{
    return {1 - (1 - night.r) * percent, 1 - (1 - night.g) * percent, 1 - (1 - night.b) * percent, 1};
}

}

ParalaxBackground::ParalaxBackground(OstvarsGameController* controller)
    : controller(controller),
      far(MakeLayer(controller, "Far")),
      farNight(MakeLayer(controller, "Far Night")),
      mid(MakeLayer(controller, "Mid")),
      center(MakeLayer(controller, "Center")),
      fore(MakeLayer(controller, "Fore")),
      layers{center, mid, far, farNight, fore},
      midFactor(UsualMidFactor),
      farFactor(UsualFarFactor)
{
    pauses.OnTrue = Bind<&ParalaxBackground::StopScrolling>(this);
    pauses.OnFalse = Bind<&ParalaxBackground::StartScrolling>(this);
    SetSpeed(ScrollSpeed);
    farNight->SetAlpha(0);
    // Children added later are drawn in front, so this order, unlike that of layers, goes from
    // back to front.
    for (ScrollingBackgroundLayer* layer : {far.Get(), farNight.Get(), mid.Get(), center.Get(), fore.Get()})
        addChild(layer);
}

// --- Display

void ParalaxBackground::InitArea(AreaDef& def, std::optional<bool> fixed)
{
    isOverlay = false;
    Init(&def, def.GetBackgroundDef(), fixed.value_or(def.IsFixed()));
}

// An area without an overlay of its own falls back to its usual background. isOverlay has to be
// set before Init, which reads it to decide on the fade.
void ParalaxBackground::InitAreaAsOverlay(AreaDef& def, std::optional<bool> fixed)
{
    isOverlay = true;
    BackgroundDef* const overlay = def.BackgroundOverlayDef();
    Init(&def, overlay ? overlay : def.GetBackgroundDef(), fixed.value_or(def.IsFixed()));
}

void ParalaxBackground::InitBackground(BackgroundDef& def)
{
    Init(nullptr, &def, def.IsFixed);
}

void ParalaxBackground::Init(AreaDef* ofArea, BackgroundDef* def, bool fixed)
{
    area = ofArea;
    scenery = def;
    isFixed = fixed;
    layersToLoad.clear();
    if (!scenery)
        return Clear();
    // Offline no graphics are loaded, but the center layer still gets its distractions, after
    // Clear, which may drop them.
    if (controller && controller->GameInstance().InOfflineMode()) {
        Clear();
        center->AddDistractions(*scenery);
    } else
        LoadLayers();
    fore->SetVisible(scenery->ForeGraphicID > 1); // 1 stands for none
    ReadSpeeds();
    if (isOverlay)
        FadeOverlay();
    DrawDarkening();
}

void ParalaxBackground::LoadLayers()
{
    if (std::exchange(needsReload, false))
        center->ForceReloadOnInit();
    const std::pair<ScrollingBackgroundLayer*, std::int32_t> graphics[]
        = {{center, scenery->NearGraphicID}, {mid, scenery->MidGraphicID}, {far, scenery->FarGraphicID},
            {farNight, scenery->FarNightGraphicID}, {fore, scenery->ForeGraphicID}};
    // The list has to be complete before the first Init: a layer that already shows its graphic
    // reports within that call, and with a partial list OnBackgroundLoaded would fire too early.
    for (const auto& [layer, graphicID] : graphics)
        if (graphicID > 0)
            layersToLoad.push_back(layer);
    for (const auto& [layer, graphicID] : graphics) {
        if (graphicID > 0)
            layer->Init(graphicID, Bind<&ParalaxBackground::LayerLoaded>(this));
        // Init drops the distractions when the graphic changes, so they are added after it, even
        // if there is no near graphic.
        if (layer == center)
            center->AddDistractions(*scenery);
    }
}

void ParalaxBackground::LayerLoaded(ScrollingBackgroundLayer& layer)
{
    if (isFixed)
        layer.SetupAsStatic(layer.VisibleWidth()); // a copy that loads puts all back to where scrolling begins
    // Each copy of a layer reports when it has loaded, so a layer can come here several times. The
    // first report erases it, and the event fires when the last awaited layer goes. A failed
    // graphic reports too and so doesn't hold it up.
    if (std::erase(layersToLoad, &layer) > 0 && layersToLoad.empty())
        OnBackgroundLoaded();
}

void ParalaxBackground::ReadSpeeds()
{
    foreFactor = scenery->ForegroundFixed ? 0 : 1;
    midFactor = scenery->MidParallaxSpeed.value_or(UsualMidFactor);
    farFactor = scenery->FarParallaxSpeed.value_or(UsualFarFactor);
    leastNear = scenery->MinNearParallaxSpeed.value_or(0);
    leastMid = scenery->MinMidParallaxSpeed.value_or(0);
    leastFar = scenery->MinFarParallaxSpeed.value_or(0);
    // Has to be set before SetSpeed, which multiplies the least speeds by it: in a fixed scenery
    // they become 0 too, and nothing creeps.
    defaultSpeed = isFixed ? 0 : ScrollSpeed;
    // Otherwise the end of a pause would bring back the speed of the former scenery.
    if (isFixed)
        speedBeforePause = 0;
    SetSpeed(float(defaultSpeed));
}

void ParalaxBackground::Clear()
{
    for (ScrollingBackgroundLayer* layer : layers)
        layer->Init(0, {});
}

void ParalaxBackground::PreCache(BackgroundDef& next)
{
    engine::GraphicFactory& graphics = engine::GraphicFactory::Instance();
    for (const std::int32_t id :
        {next.NearGraphicID, next.MidGraphicID, next.FarGraphicID, next.FarNightGraphicID, next.ForeGraphicID})
        if (id > 1)
            graphics.LoadGraphicByID(id);
}

void ParalaxBackground::SetVisibleWidth(std::int32_t width)
{
    // A wider screen may make a layer add copies, placed for scrolling, so a fixed scenery is laid
    // out again.
    for (ScrollingBackgroundLayer* layer : layers) {
        layer->SetVisibleWidth(width);
        if (isFixed)
            layer->SetupAsStatic(width);
    }
    if (darkening)
        darkening->SetScaleX(std::max(1.f, float(width) / StripWidth));
}

Callbacks<void(BackgroundDistractionContainer&)>& ParalaxBackground::OnDistractionReady()
{
    return center->OnDistractionReady;
}

// Pairs of heights in percent of the screen, and how dark it is at each.
void ParalaxBackground::DrawDarkening()
{
    if (darkening)
        darkening->RemoveFromParent();
    const std::vector<std::int32_t>& heights = scenery->DarkeningPositions;
    const std::vector<double>& amounts = scenery->DarkeningAmounts;
    if (heights.empty())
        return;
    darkening = New<engine::Drawable>();
    darkening->SetMouseEnabled(false);
    darkening->SetMouseChildren(false);
    // Takes whole pairs that both lists have; a leftover entry is ignored. Heights 25 and 50 with
    // amounts 0 and 0.6 give a strip from y 270 to 540, clear at its top and 0.6 black at its
    // bottom.
    for (std::size_t i = 0; i + 1 < std::min(heights.size(), amounts.size()); i += 2) {
        const float top = float(heights[i]) / 100 * DesignHeight;
        const float bottom = float(heights[i + 1]) / 100 * DesignHeight;
        const auto strip = New<engine::Drawable>();
        strip->SetY(top);
        strip->Sprite().SetAsBox(StripWidth, std::int32_t(bottom - top), Color{0, 0, 0, float(amounts[i + 1])},
            Color{0, 0, 0, float(amounts[i])}); // from the bottom up
        darkening->addChild(strip);
    }
    // Right above the center layer, so it darkens that and the planes behind it, but not the
    // foreground.
    addChildAt(darkening, getChildIndex(center) + 1);
}

float ParalaxBackground::GetNightPercent() const
{
    return farNight->Alpha();
}

void ParalaxBackground::SetNightPercent(float percent)
{
    mid->SetLayerTint(AtNight(percent, {0.1f, 0.1f, 0.7f, 1}));
    for (ScrollingBackgroundLayer* near : {center.Get(), fore.Get()})
        near->SetLayerTint(AtNight(percent, {0.2f, 0.5f, 0.97f, 1}));
    far->SetLayerTint(AtNight(percent, {0, 0, 0.2f, 1}));
    farNight->SetAlpha(percent);
}

// Being its own OnFinish, it turns day into night and back without end once started.
void ParalaxBackground::ToggleNight()
{
    night = !night;
    nightTween.Init(Bind<&ParalaxBackground::SetNightPercent>(this), engine::SimpleTween::QuadEaseIn, night ? 0 : 1,
        night ? 1 : 0, 10);
    nightTween.OnFinish = Bind<&ParalaxBackground::ToggleNight>(this);
}

// --- Movement

void ParalaxBackground::SetSpeed(float to)
{
    // At speed 30 with the usual factors the foreground moves at 60, the center at 30, mid at 16.8
    // and far at 9.99. The least speeds are parts of the default speed, not of the one asked for:
    // with leastMid at 0.2 the mid layer still drifts at 6 during a pause. The foreground has no
    // such minimum.
    const float usual = float(defaultSpeed);
    fore->Speed = 2 * to * foreFactor;
    center->Speed = std::max(to, leastNear * usual);
    mid->Speed = std::max(midFactor * to, leastMid * usual);
    far->Speed = farNight->Speed = std::max(farFactor * to, leastFar * usual);
    speed = to;
}

// Names stay in memory for good, so they come again.
Symbol ParalaxBackground::NewPauseKey()
{
    constexpr std::int32_t mostAtATime = 64;
    // Runs from 1 to 64 and then starts at 1 again, so a key has to be resumed before the 64th one
    // after it is handed out, or two users would share it.
    lastPauseKey = lastPauseKey % mostAtATime + 1;
    return Symbol(base::Concat("pause ", lastPauseKey));
}

void ParalaxBackground::Pause(Symbol key)
{
    pauses.Set(key, true);
}

void ParalaxBackground::Resume(Symbol key)
{
    pauses.Set(key, false);
}

void ParalaxBackground::ClearAllPauses()
{
    pauses.Clear();
}

void ParalaxBackground::StopScrolling()
{
    speedBeforePause = speed;
    SetSpeed(0);
    if (controller)
        controller->ActiveCampaign().EventDispatcher().FireBackgroundPausedScrolling();
    OnPause();
}

// Falls back to the default if nothing moved before the pause. A scenery paused at 45 returns to
// 45; a speed of 60 set in between stays.
void ParalaxBackground::StartScrolling()
{
    if (speed == 0) // keeps a speed that was set during the pause
        SetSpeed(speedBeforePause != 0 ? speedBeforePause : float(defaultSpeed));
    if (controller)
        controller->ActiveCampaign().EventDispatcher().FireBackgroundResumedScrolling();
    OnResume();
}

void ParalaxBackground::Update(float elapsed)
{
    if (GameSettings::Instance().ADMIN() && platform::Input::GetKeyDown(NightKey))
        ToggleNight();
    for (ScrollingBackgroundLayer* layer : layers)
        layer->Update(elapsed);
    // Removing a region moves the next one to index i, so i advances only past those that stay.
    // The Ref keeps the region alive while it is updated and removed.
    for (std::size_t i = 0; i < regions.size();) {
        const Ref<BackgroundEffectRegion> region = regions[i];
        region->Update(elapsed);
        if (region->Active())
            ++i;
        else
            RemoveEffectRegion(*region);
    }
}

// --- An overlay fades in, stays, fades out and stays away. It keeps its pace when the party runs faster.

void ParalaxBackground::StartOverlayTween(float time, void (ParalaxBackground::*next)())
{
    overlayTween.Init({}, engine::SimpleTween::EaseLinear, 0, 1, time);
    overlayTween.OnFinish = Bind(this, [this, next] { (this->*next)(); });
    // A game at twice the pace gives a time scale of 0.5, which cancels it out. The check keeps a
    // multiplier of 0 from being divided by.
    const float faster = controller ? controller->GameInstance().CurrentTimeScaleMultiplier() : 1;
    overlayTween.SetTimeScale(faster > 0 ? 1 / faster : 1);
}

void ParalaxBackground::FadeOverlay()
{
    StartOverlayTween(scenery->TransitionTime, &ParalaxBackground::WaitBeforeFade);
    overlayTween.OnUpdate = Bind<&ParalaxBackground::SetOverlayAlpha>(this);
}

void ParalaxBackground::WaitBeforeFade()
{
    // Settles the fade at its exact end before fadingIn flips; after the flip the same call would
    // jump to the other limit.
    SetOverlayAlpha(1);
    const float time = fadingIn ? scenery->UnfadedTime : scenery->FadedTime;
    fadingIn = !fadingIn;
    StartOverlayTween(time, &ParalaxBackground::FadeOverlay);
}

void ParalaxBackground::SetOverlayAlpha(float part)
{
    // With limits of 0.2 and 0.8, a part of 0.25 gives 0.35 while fading in and 0.65 while fading
    // out.
    const float shown = fadingIn ? part : 1 - part;
    const float alpha = scenery->MinOverlayAlpha + shown * (scenery->MaxOverlayAlpha - scenery->MinOverlayAlpha);
    for (ScrollingBackgroundLayer* layer : layers)
        layer->SetLayerAlpha(alpha);
}

// --- Regions

void ParalaxBackground::SetupEffectRegions()
{
    for (const Ref<BackgroundEffectRegion>& region : std::exchange(regions, {}))
        region->Deactivate();
    OnEffectRegionsChanged();
    if (!area)
        return;
    for (BackgroundEffectRegionDef* def : area->EffectRegions())
        AddEffectRegion({}, New<BackgroundEffectRegion>(def), true);
}

void ParalaxBackground::AddEffectRegion(Vector2 place, Ref<BackgroundEffectRegion> region, bool relativeToBackground)
{
    if (std::ranges::find(regions, region) != regions.end())
        return;
    regions.push_back(region);
    region->Activate(controller);
    region->PositionOnBackground(
        center->GetBackgroundChunkHolderAt({std::trunc(place.x + region->Def->Region.x), place.y}), place,
        relativeToBackground);
    OnEffectRegionsChanged();
}

void ParalaxBackground::RemoveEffectRegion(BackgroundEffectRegion& region)
{
    const auto found = std::ranges::find_if(regions, [&](const auto& each) { return each == &region; });
    if (found == regions.end())
        return;
    // The list may hold the last reference, so this one keeps the region alive until it has been
    // deactivated.
    const Ref<BackgroundEffectRegion> removed = *found;
    regions.erase(found);
    removed->Deactivate();
    OnEffectRegionsChanged();
}

bool ParalaxBackground::CheckEffectPause() const
{
    return std::ranges::any_of(regions, [](const auto& region) { return region->Def->PauseBackground; });
}

std::vector<BackgroundEffectRegion*> ParalaxBackground::GetRegionsAtLocation(Vector2 place) const
{
    std::vector<BackgroundEffectRegion*> found;
    for (const Ref<BackgroundEffectRegion>& region : regions)
        if (region->ContainsPoint(place))
            found.push_back(region);
    return found;
}

std::vector<BackgroundEffectRegion*> ParalaxBackground::GetCrossedRegions(float startX, float endX) const
{
    std::vector<BackgroundEffectRegion*> found;
    for (const Ref<BackgroundEffectRegion>& region : regions)
        if (region->CrossesFromRight(startX, endX))
            found.push_back(region);
    return found;
}

}
