#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

class BackgroundDoodad;
class BackgroundWall;
class PhasingLayerEffect;

// One depth plane of the scenery. It shows its graphic three times side by side, on very wide screens more often, and
// moves the copy that leaves on the left to the right end. Nodes of the graphic come alive by their names: "doodad",
// "wall", "effect_fadelayer".
class ScrollingBackgroundLayer : public engine::Drawable
{
public:
    using Processor = Callback<void(ScrollingBackgroundLayer&, engine::Drawable& chunk)>;

    explicit ScrollingBackgroundLayer(OstvarsGameController*); // none in previews
    // The callback is told for each copy that has loaded, and for each that failed.
    void Init(std::int32_t graphicID, Callback<void(ScrollingBackgroundLayer&)> loaded);
    void ForceReloadOnInit() { shownGraphicID = -1; }
    void BackgroundClipsNeedReload() { shownGraphicID = 0; }
    void Update(float elapsed);
    float Speed = 30; // units a second

    void SetLayerTint(const Color&);
    void SetLayerAlpha(float);
    float GetLayerAlpha() const;
    std::int32_t VisibleWidth() const { return visibleWidth; }
    void SetVisibleWidth(std::int32_t);
    void SetupAsStatic(std::int32_t screenWidth); // for scenery that doesn't scroll

    // Places on it. A node's relative position is that in the layer.
    void AddToBackground(Vector2, engine::Drawable&); // the node scrolls along; not added outside the copies
    engine::Drawable* GetStaticBackgroundChunk() const;
    engine::Drawable* GetBackgroundChunkHolderAt(Vector2) const;
    Vector2 GetRelativePosition(const engine::Drawable&) const;

    // Changes each copy: those that are there, and each that loads later.
    void AddBackgroundPreprocessor(Processor);
    void RemoveBackgroundPreprocessor(const Processor&); // loads the copies anew

    void AddDistractions(const BackgroundDef&);
    void RemoveAllDistractions();
    Callbacks<void(BackgroundDistractionContainer&)> OnDistractionReady;

    static constexpr float ChunkWidth = 1918;

private:
    void AddCopy();
    void Reload();
    void Load(engine::Drawable& chunk);
    void RemoveLiveParts();
    void PlaceHolders();
    void GraphicLoaded(engine::Drawable& chunk);
    void GraphicFailed(engine::Drawable& chunk);
    void ProcessWalls(std::size_t chunk);
    bool ShowsWalls() const;

    OstvarsGameController* const controller;
    std::vector<Ref<engine::Drawable>> holders; // placed and tinted; the chunks show the graphic
    std::vector<Ref<engine::Drawable>> chunks;
    const Ref<PhasingLayerEffect> phasing;
    std::vector<Ref<BackgroundDoodad>> doodads;
    std::vector<Ref<BackgroundWall>> walls;
    std::vector<Ref<BackgroundDistractionContainer>> spots;
    std::vector<Processor> processors;
    Callback<void(ScrollingBackgroundLayer&)> onLoaded;
    Ref<engine::GraphicDef> graphic;
    std::int32_t shownGraphicID = 0; // −1 and 0 make the next Init load anew
    std::int32_t visibleWidth = 1920;
};

}
