#pragma once

#include "engine/display/node/display_tree.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// The scrolling scenery, owned by the area.
class ParalaxBackground : public engine::Drawable
{
public:
    // Units a second, 0 while paused.
    float Speed() const;
    void SetSpeed(float to);
    std::int32_t DefaultSpeed() const;
    void Pause(Symbol key);
    void Resume(Symbol key);
    void ClearAllPauses();
    bool Paused() const;
    Event<void()> OnPause;
    Event<void()> OnResume;
    Event<void()> OnEffectRegionsChanged;
    Event<void()> OnBackgroundLoaded;
    bool BackgroundLoaded() const;
    void AddEffectRegion(Vector2, Ref<BackgroundEffectRegion>, bool relativeToBackground);
    void RemoveEffectRegion(BackgroundEffectRegion&);
    std::vector<BackgroundEffectRegion*> GetRegionsAtLocation(Vector2) const;
    std::vector<BackgroundEffectRegion*> GetCrossedRegions(float startX, float endX) const;
    bool CheckEffectPause() const;
    void SetupEffectRegions();
    ScrollingBackgroundLayer& CenterLayer();
    ScrollingBackgroundLayer& MidLayer();
    ScrollingBackgroundLayer& FarLayer();
    ScrollingBackgroundLayer& ForegroundLayer();
    BackgroundDef* GetBackgroundDef() const;
    float GetNightPercent() const;
    void SetNightPercent(float);
    explicit ParalaxBackground(OstvarsGameController*);
    void InitArea(AreaDef&, std::optional<bool> isFixed = {});
    void InitAreaAsOverlay(AreaDef&, std::optional<bool> isFixed = {});
    void InitBackground(BackgroundDef&);
    void ForceReloadOnInit();
    void PreCache(BackgroundDef&);
    void SetVisibleWidth(std::int32_t);
    void Update(float elapsed);
    void Clear();
    Callbacks<void(BackgroundDistractionContainer&)> OnDistractionReady;
};

}
