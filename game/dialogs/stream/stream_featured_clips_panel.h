#pragma once

#include "engine/display/node/display_tree.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class StreamAdDisplay;
class StreamClipDisplay;
class StreamGenericContentPanel;

// The clips that the stream's makers have picked. Beside a single one stands an offer.
class StreamFeaturedClipsPanel : public engine::Drawable
{
public:
    StreamFeaturedClipsPanel();
    void Init(StreamDef& stream);
    void Layout(std::int32_t width, std::int32_t height);
    void Clear();

private:
    void OfferPurchased();
    void ClipGraphicLoaded();
    void PlaceOffer();

    Ref<StreamGenericContentPanel> panel;
    Ref<engine::Drawable> noClips;
    std::vector<Ref<StreamClipDisplay>> clips; // reused
    std::size_t clipsShown = 0;
    Ref<StreamAdDisplay> offer;
    bool hasOffer = false; // shown when a clip's picture has come, at the same height
    Ref<StreamDef> stream;
    Vector2 size;
};

}
