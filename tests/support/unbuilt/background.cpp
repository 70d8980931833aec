/*
 * Gives the battle a scenery that is ready at once and stays still. Loading reports true, speed is
 * zero, and no effect region is found anywhere, so code that waits for the background or looks for
 * regions carries on without one. The pause, update and setup calls change nothing, and the
 * distraction controller is just as idle.
 */
#include "game/visuals/background/paralax_background.h"

#include "game/visuals/background/distraction_controller.h"
#include "game/visuals/background/scrolling_background_layer.h"
#include "tests/support/unbuilt/account.h"

namespace game
{

UNBUILT ParalaxBackground::ParalaxBackground(OstvarsGameController*) { }
UNBUILT float ParalaxBackground::Speed() const
{
    return 0;
}
// Pauses are not recorded, so Pause, Resume and ClearAllPauses need no pairing, and
// CheckEffectPause stays false after any of them.
UNBUILT void ParalaxBackground::Pause(Symbol) { }
UNBUILT void ParalaxBackground::Resume(Symbol) { }
UNBUILT void ParalaxBackground::ClearAllPauses() { }
UNBUILT bool ParalaxBackground::BackgroundLoaded() const
{
    return true;
}
UNBUILT bool ParalaxBackground::CheckEffectPause() const
{
    return false;
}
UNBUILT void ParalaxBackground::SetupEffectRegions() { }
UNBUILT ScrollingBackgroundLayer& ParalaxBackground::CenterLayer()
{
    // Center and foreground lead to the same "scenery" part, so something added to one layer is
    // found through the other as well.
    return ForegroundLayer();
}
UNBUILT ScrollingBackgroundLayer& ParalaxBackground::ForegroundLayer()
{
    // The layer comes from the shared UnbuiltAccount and not from a member, so it does not belong
    // to this background.
    return UnbuiltAccount::Instance().Part<ScrollingBackgroundLayer>("scenery"_sym);
}
UNBUILT std::vector<BackgroundEffectRegion*> ParalaxBackground::GetRegionsAtLocation(Vector2) const
{
    return {};
}
UNBUILT std::vector<BackgroundEffectRegion*> ParalaxBackground::GetCrossedRegions(float, float) const
{
    return {};
}
UNBUILT void ParalaxBackground::SetNightPercent(float) { }
UNBUILT void ParalaxBackground::InitArea(AreaDef&, std::optional<bool>) { }
UNBUILT void ParalaxBackground::InitAreaAsOverlay(AreaDef&, std::optional<bool>) { }
UNBUILT void ParalaxBackground::ForceReloadOnInit() { }
UNBUILT void ParalaxBackground::PreCache(BackgroundDef&) { }
UNBUILT void ParalaxBackground::SetVisibleWidth(std::int32_t) { }
UNBUILT void ParalaxBackground::Update(float) { }
UNBUILT void ParalaxBackground::Clear() { }
UNBUILT engine::Drawable* ScrollingBackgroundLayer::GetStaticBackgroundChunk() const
{
    return nullptr;
}

UNBUILT DistractionController::DistractionController(Area&) { }
UNBUILT void DistractionController::Init(std::span<const BackgroundDistractionDef>) { }
UNBUILT void DistractionController::Update(float) { }
UNBUILT void DistractionController::Clear(bool) { }

}
