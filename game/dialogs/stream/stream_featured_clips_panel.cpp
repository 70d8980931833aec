/*
 * Shows a row of clips in one box, or a text when there are none, and puts an offer beside a clip
 * that stands alone. Init picks what is shown and starts the loading, and Layout then shares out
 * the width. The offer stays hidden until the clip reports its picture, since its height is taken
 * from that clip. A purchase runs Init and Layout again with the size kept from the last Layout.
 */
#include "game/dialogs/stream/stream_featured_clips_panel.h"

#include "engine/ui/kit.h"
#include "game/defs/features/stream_def.h"
#include "game/dialogs/stream/stream_ad_display.h"
#include "game/dialogs/stream/stream_clip_display.h"
#include "game/dialogs/stream/stream_generic_content_panel.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr std::int32_t gap = 4;

}

StreamFeaturedClipsPanel::StreamFeaturedClipsPanel()
    : panel(New<StreamGenericContentPanel>()),
      offer(New<StreamAdDisplay>())
{
    IsGamepadTraversible = true;
    addChild(panel);
    noClips = engine::AddLabel(*this,
        game::Text("STREAMFEATUREDCLIPSPANEL_FEATURED_CLIPS_TEXT"_sym,
            "Featured Clips Coming Soon - Check back and see how your votes impacted the stream!"),
        "Verdana16", {.align = "center"});
    offer->OnPurchased = Bind<&StreamFeaturedClipsPanel::OfferPurchased>(this);
    addChild(offer);
}

void StreamFeaturedClipsPanel::Init(StreamDef& shown)
{
    Clear();
    stream = &shown;
    // A clip needs both its address and its still: with 3 of one and 2 of the other, 2 are shown.
    clipsShown = std::min(stream->FeaturedClipUrls.size(), stream->FeaturedClipStillUrls.size());
    noClips->SetVisible(clipsShown == 0);
    // Displays are kept for later streams, so the list grows when needed and never shrinks.
    while (clips.size() < clipsShown) {
        clips.push_back(New<StreamClipDisplay>());
        clips.back()->OnThumbnailLoaded = Bind<&StreamFeaturedClipsPanel::ClipGraphicLoaded>(this);
        addChild(clips.back());
    }
    // The offer is asked only when exactly one clip is shown; PlaceOffer relies on this when it
    // takes clips.front().
    hasOffer = clipsShown == 1 && offer->Init(*stream);
    for (std::size_t i = 0; i < clips.size(); ++i)
        if (i < clipsShown)
            clips[i]->Init(stream->FeaturedClipUrls[i], stream->FeaturedClipStillUrls[i]);
        else
            clips[i]->Init("", ""); // forgets what it was loading
}

void StreamFeaturedClipsPanel::Clear()
{
    offer->Clear();
    hasOffer = false;
    offer->SetVisible(false);
}

void StreamFeaturedClipsPanel::OfferPurchased()
{
    Init(*stream);
    Layout(std::int32_t(size.x), std::int32_t(size.y));
}

void StreamFeaturedClipsPanel::Layout(std::int32_t width, std::int32_t height)
{
    size = {float(width), float(height)};
    panel->LayoutWidth(width);
    panel->LayoutTotalHeight(height);
    const std::int32_t room = panel->ContentWidth(), high = height - 2 * panel->ContentY();
    noClips->SetTextAreaWidth(float(room));
    noClips->SetPosition(
        {float(panel->ContentX()), float(panel->ContentY()) + (float(high) - noClips->TextHeight()) / 2});
    const auto columns = std::int32_t(clipsShown) + (hasOffer ? 1 : 0);
    // The gaps come off before the division: a content width of 400 with one clip and an offer
    // gives (400 - 4) / 2 = 198 each. Without columns there is nothing to divide by.
    const std::int32_t column = columns > 0 ? (room - gap * (columns - 1)) / columns : 0;
    for (std::int32_t i = 0; i < std::int32_t(clipsShown); ++i) {
        clips[std::size_t(i)]->SetPosition({float(panel->ContentX() + i * (column + gap)), float(panel->ContentY())});
        clips[std::size_t(i)]->Layout(column, high);
    }
    PlaceOffer();
}

void StreamFeaturedClipsPanel::PlaceOffer()
{
    if (!hasOffer)
        return;
    const std::int32_t high = std::int32_t(size.y) - 2 * panel->ContentY();
    const std::int32_t column = (panel->ContentWidth() - gap) / 2;
    const std::int32_t itemHeight = std::min(high, std::int32_t(std::nearbyint(clips.front()->Height())));
    offer->Layout(column, itemHeight);
    // Centred on the height: 200 of room and a clip 150 high put the offer 25 below the content's
    // top.
    offer->SetPosition(
        {float(panel->ContentX() + column + gap), float(panel->ContentY()) + float(high - itemHeight) / 2});
}

void StreamFeaturedClipsPanel::ClipGraphicLoaded()
{
    PlaceOffer();
    offer->SetVisible(hasOffer);
}

}
