#include "game/dialogs/stream/stream_featured_clips_panel.h"

#include "engine/core/util/utils_random.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/defs/features/stream_def.h"
#include "game/defs/items/premium_item_def.h"
#include "game/dialogs/stream/stream_ad_display.h"
#include "game/dialogs/stream/stream_clip_display.h"
#include "game/dialogs/stream/stream_generic_content_panel.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_package_deals_handler.h"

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
    addChild(panel);
    noClips = engine::AddLabel(*this,
        game::Text("STREAMFEATUREDCLIPSPANEL_FEATURED_CLIPS_TEXT"_sym,
            "Featured Clips Coming Soon - Check back and see how your votes impacted the stream!"),
        "Verdana16", {.align = "center"});
    addChild(offer);
}

void StreamFeaturedClipsPanel::Init(StreamDef& shown)
{
    Clear();
    stream = &shown;
    UserData::Instance().EventDispatcher().PremiumItemPurchased.Add(
        Bind<&StreamFeaturedClipsPanel::PremiumItemPurchased>(this));
    clipsShown = std::min(stream->FeaturedClipUrls.size(), stream->FeaturedClipStillUrls.size());
    noClips->SetVisible(clipsShown == 0);
    while (clips.size() < clipsShown) {
        clips.push_back(New<StreamClipDisplay>());
        clips.back()->OnThumbnailLoaded = Bind<&StreamFeaturedClipsPanel::ClipGraphicLoaded>(this);
        addChild(clips.back());
    }
    if (clipsShown == 1)
        ChooseOffer();
    for (std::size_t i = 0; i < clips.size(); ++i) {
        clips[i]->SetVisible(i < clipsShown);
        if (i < clipsShown)
            clips[i]->Init(stream->FeaturedClipUrls[i], stream->FeaturedClipStillUrls[i]);
    }
}

void StreamFeaturedClipsPanel::Clear()
{
    UserData::Instance().EventDispatcher().PremiumItemPurchased.Remove(
        Bind<&StreamFeaturedClipsPanel::PremiumItemPurchased>(this));
    hasOffer = false;
    offer->SetVisible(false);
}

// One of the shop's, or else the stream's own.
void StreamFeaturedClipsPanel::ChooseOffer()
{
    const UserPackageDealsHandler& deals = UserData::Instance().PackageDealsHandler();
    const std::vector<std::int32_t>& items = stream->FeaturedPremiumItemIDs;
    const std::vector<std::int32_t>& graphics = stream->FeaturedPremiumItemCustomGraphicIDs;
    std::vector<std::size_t> offered;
    for (std::size_t i = 0; i < items.size(); ++i)
        if (!purchased.Contains(items[i]) && deals.GetDealByPremiumItem(items[i]))
            offered.push_back(i);
    hasOffer = true;
    if (const auto chosen = engine::Utils::GetRandom(offered))
        offer->Init(*chosen < graphics.size() ? graphics[*chosen] : 0, Bind(this, [id = items[*chosen]] {
            UserData::Instance().PackageDealsHandler().ShowPackageDealsDialogByPremiumID(
                "stream_dialog_premium_item", id);
        }));
    else if (stream->ShowAdGraphicID > 0 && !stream->ShowAdURL.empty())
        offer->Init(stream->ShowAdGraphicID, Bind(this, [url = stream->ShowAdURL] { Game::Instance().OpenURL(url); }));
    else
        hasOffer = false;
}

void StreamFeaturedClipsPanel::PremiumItemPurchased(PremiumItemDef& item)
{
    purchased.Add(item.ID);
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
    offer->SetPosition(
        {float(panel->ContentX() + column + gap), float(panel->ContentY()) + float(high - itemHeight) / 2});
}

void StreamFeaturedClipsPanel::ClipGraphicLoaded()
{
    PlaceOffer();
    offer->SetVisible(hasOffer);
}

}
