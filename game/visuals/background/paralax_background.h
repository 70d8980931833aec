#pragma once

#include "engine/core/simple_tween.h"
#include "engine/core/util/bool_dict.h"
#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// The scrolling scenery, owned by the area: five planes that move at different speeds. Several users may stop it, each
// with a key of its own.
class ParalaxBackground : public engine::Drawable
{
public:
    explicit ParalaxBackground(OstvarsGameController*); // none in previews

    // Shows a scenery. Pauses, regions and the night stay.
    void InitArea(AreaDef&, std::optional<bool> isFixed = {});
    void InitAreaAsOverlay(AreaDef&, std::optional<bool> isFixed = {}); // fades in and out over the other one
    void InitBackground(BackgroundDef&);
    void ForceReloadOnInit() { needsReload = true; }
    void PreCache(BackgroundDef&); // loads its graphics, which the party will need next
    void Clear();
    void Update(float elapsed);
    Event<void()> OnBackgroundLoaded;
    bool BackgroundLoaded() const { return layersToLoad.empty(); }
    BackgroundDef* GetBackgroundDef() const { return scenery; }

    // Units a second, 0 while paused.
    float Speed() const { return speed; }
    void SetSpeed(float to);
    std::int32_t DefaultSpeed() const { return defaultSpeed; }
    Symbol NewPauseKey(); // for one of several that may pause it at the same time
    void Pause(Symbol key);
    void Resume(Symbol key);
    void ClearAllPauses();
    bool Paused() const { return pauses.HasAnyTrue(); }
    Event<void()> OnPause;
    Event<void()> OnResume;

    // Pieces of ground that act on monsters
    void SetupEffectRegions(); // those of the area, and no others
    void AddEffectRegion(Vector2, Ref<BackgroundEffectRegion>, bool relativeToBackground);
    void RemoveEffectRegion(BackgroundEffectRegion&);
    std::vector<BackgroundEffectRegion*> GetRegionsAtLocation(Vector2) const;
    std::vector<BackgroundEffectRegion*> GetCrossedRegions(float startX, float endX) const;
    bool CheckEffectPause() const; // one of them wants the scenery to stand still
    Event<void()> OnEffectRegionsChanged;

    ScrollingBackgroundLayer& CenterLayer() { return *center; } // what the party stands on
    ScrollingBackgroundLayer& MidLayer() { return *mid; }
    ScrollingBackgroundLayer& FarLayer() { return *far; }
    ScrollingBackgroundLayer& ForegroundLayer() { return *fore; } // in front of the characters
    float GetNightPercent() const;
    void SetNightPercent(float);
    void SetVisibleWidth(std::int32_t);
    Callbacks<void(BackgroundDistractionContainer&)>& OnDistractionReady();

private:
    void Init(AreaDef*, BackgroundDef*, bool fixed);
    void LoadLayers();
    void ReadSpeeds();
    void LayerLoaded(ScrollingBackgroundLayer&);
    void DrawDarkening();
    void StopScrolling();
    void StartScrolling();
    void StartOverlayTween(float time, void (ParalaxBackground::*next)());
    void FadeOverlay();
    void WaitBeforeFade();
    void SetOverlayAlpha(float part);
    void ToggleNight(); // for administrators, who watch a whole day

    OstvarsGameController* const controller;
    const Ref<ScrollingBackgroundLayer> far, farNight, mid, center, fore; // from back to front
    const std::array<ScrollingBackgroundLayer*, 5> layers;
    std::vector<ScrollingBackgroundLayer*> layersToLoad;
    BackgroundDef* scenery = nullptr;
    AreaDef* area = nullptr;
    bool isFixed = false;
    bool isOverlay = false;
    bool needsReload = false;

    float speed = 0;
    std::int32_t defaultSpeed = 30;
    float speedBeforePause = 0;
    float foreFactor = 1; // of the speed
    float midFactor = 0; // of the speed
    float farFactor = 0; // of the speed
    float leastNear = 0; // parts of the default speed that a layer keeps
    float leastMid = 0;
    float leastFar = 0;
    engine::BoolDict<Symbol> pauses;
    std::int32_t lastPauseKey = 0;

    std::vector<Ref<BackgroundEffectRegion>> regions;
    Ref<engine::Drawable> darkening;
    engine::SimpleTween overlayTween;
    bool fadingIn = true;
    engine::SimpleTween nightTween;
    bool night = false;
};

}
