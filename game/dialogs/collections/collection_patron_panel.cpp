/*
 * Shows the player's progress with one patron: rings at the top, a list of shop items on the left
 * and a bar for each campaign on the right. ShowProgress fills the rings and bars from the
 * PatronSummaryHandler. The shop items are set in Layout instead, because the list needs the size
 * of a row along with them. ShowPurchases is static and takes its rings and statistics as
 * arguments, so it can split purchases for other panels too.
 */
#include "game/dialogs/collections/collection_patron_panel.h"

#include "engine/ui/kit.h"
#include "engine/ui/scroll/console_scroll_window.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/patron_def.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/list_frame.h"
#include "game/dialogs/collections/patron_shop_item.h"
#include "game/dialogs/collections/progress_bar_list_box.h"
#include "game/dialogs/collections/progress_rings.h"
#include "game/dialogs/collections/summaries/patron_summary_handler.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float listShare = 0.6f; // of the width
constexpr float gap = 24, rowHeight = 116; // at full size

}

// Only a reference to the summary is kept, and it is read again in ShowProgress and Layout, so it
// must outlive the panel.
CollectionPatronPanel::CollectionPatronPanel(const PatronSummaryHandler& patron)
    : patron(patron),
      rings(New<ProgressRings>()),
      title(engine::AddLabel(
          *this, game::Text("collections_patron_shop_items_title"_sym, "Unique Shop Purchases"), "Zhavarr24")),
      list(New<engine::ConsoleScrollWindow<Item, PatronShopItem>>()),
      frame(New<ListFrame>(*list)),
      campaigns(New<ProgressBarListBox>())
{
    IsGamepadTraversible = true;
    addChild(rings);
    // Each caption names the patron, so the short name is filled in here once for all four rings.
    const auto addRing = [&](Symbol stat, Symbol key, std::string_view english) {
        rings->Add(stat, game::Text(key, english, {{"$patronName", patron.Patron().ShortName}}));
    };
    addRing("variant_progress"_sym, "collections_patron_variants_desc"_sym, "$patronName Patron Variants Complete");
    addRing("perk_levels"_sym, "collections_patron_unlocks_desc"_sym, "$patronName Patron Perks Unlocked");
    addRing("purchased_shop_items"_sym, "collections_patron_purchases_desc"_sym,
        "$patronName Unique Standard Patron Shop Items Purchased");
    addRing("premium_purchases"_sym, "collections_patron_purchases_premium_desc"_sym,
        "$patronName Unique Premium Patron Shop Items Purchased");
    list->LendFromPool(Bind<&CollectionPatronPanel::FillRow>(this));
    addChild(frame);
    campaigns->ShowRaw = true;
    addChild(campaigns);
}

void CollectionPatronPanel::ShowPurchases(ProgressRings& rings, const DataSummaryHandler& category)
{
    const CompletionSummaryData* const standard = category.GetProgressStat("purchased_shop_items"_sym, false);
    const CompletionSummaryData* const all = category.GetProgressStat("purchased_shop_items"_sym, true);
    // The premium ring is the difference between the two, so with either missing both rings are
    // left alone.
    if (!standard || !all)
        return;
    rings.Show("purchased_shop_items"_sym, *standard);
    rings.Show("premium_purchases"_sym, all->Without(*standard));
}

void CollectionPatronPanel::ShowProgress()
{
    rings->Update(patron, true);
    // Comes after Update so that its split into standard and premium purchases is what the two
    // rings end up showing.
    ShowPurchases(*rings, patron);
    std::vector<ProgressBarData> bars;
    // Each campaign ID must have a definition in OstvarsGameDataSet, as its short name goes into
    // the caption.
    for (const auto& [id, progress] : patron.Campaigns())
        bars.push_back({.Caption
            = game::Text("collections_patron_patron_campaign_title"_sym, "$patronName $campaignName Variants Completed",
                {{"$patronName", patron.Patron().ShortName},
                    {"$campaignName", OstvarsGameDataSet::Instance().GetCampaignDefByID(id)->ShortName}}),
            .Place = CaptionPlace::Above,
            .Completed = progress.Completed,
            .Total = progress.Total});
    campaigns->SetItems(std::move(bars));
}

void CollectionPatronPanel::Layout(std::int32_t width, std::int32_t height)
{
    const float scale = DataSummaryUtils::ElementScale(1), between = std::floor(gap * scale);
    Rect area = rings->Layout(width, height);
    DataSummaryUtils::ScaleFont(*title, "Zhavarr24");
    title->SetPosition(area.Position());
    // The title takes its height, rounded up, and half a gap from the top of the area. The list
    // and the bars share what is left, so both start at the same height.
    const float head = std::ceil(title->TextHeight()) + between / 2;
    area.y += head;
    area.height -= head;
    // Of a width of 1000 the list gets 600. With a gap of 24, the campaigns start at 624 and get
    // the remaining 376.
    const float listWidth = std::floor(area.width * listShare);
    // Set before the items are handed over, since FillRow reads it when the list fills its rows.
    rowSize = {frame->Layout({area.x, area.y, listWidth, area.height}), std::floor(rowHeight * scale)};
    list->SetItems(patron.ShopItems(), std::int32_t(rowSize.x), std::int32_t(rowSize.y));
    // Each layout sets the items anew and starts again at the top.
    list->SetScrollPercent(0, true);
    campaigns->SetPosition({area.x + listWidth + between, area.y});
    campaigns->Layout(std::int32_t(area.width - listWidth - between), std::int32_t(area.height));
}

void CollectionPatronPanel::FillRow(PatronShopItem& row, const Item& item) const
{
    row.Init(*item.first, item.second);
    row.Layout(rowSize.x, rowSize.y);
}

}
