/*
 * Shows a campaign's progress rings and special rewards above a filtered list of its adventures.
 * ShowProgress updates the numbers, while Layout divides the space, sets the row size and calls
 * Refresh to fill the list. The list takes its rows from a pool and has FillRow set them up; a
 * row's request to open a page travels through Open to the panel's OnOpen.
 */
#include "game/dialogs/collections/collection_campaign_panel.h"

#include "engine/ui/kit.h"
#include "engine/ui/lists/single_filter.h"
#include "engine/ui/scroll/console_scroll_window.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/dialogs/collections/campaign_adventure_entry.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/list_frame.h"
#include "game/dialogs/collections/progress_rings.h"
#include "game/dialogs/collections/rewards_progress_display.h"
#include "game/dialogs/collections/summaries/campaign_summary_handler.h"
#include "game/game_text.h"

namespace game
{

namespace
{

// Sizes on a large screen. Small screens scale them down.
constexpr float filterRoom = 24, rowHeight = 116;
constexpr std::int32_t filterWidth = 300;

}

CollectionCampaignPanel::CollectionCampaignPanel(CampaignSummaryHandler& campaign)
    : campaign(campaign),
      rings(New<ProgressRings>()),
      rewards(New<RewardsProgressDisplay>()),
      list(New<engine::ConsoleScrollWindow<Ref<AdventureDef>, CampaignAdventureEntry>>()),
      frame(New<ListFrame>(*list)),
      filter(New<engine::SingleFilter>(
          std::vector{"all_adventures"_sym, "incomplete_variants"_sym, "with_special_rewards"_sym},
          Bind<&CollectionCampaignPanel::Refresh>(this)))
{
    IsGamepadTraversible = true;
    addChild(rings);
    rings->Add(
        "adventure_progress"_sym, game::Text("collections_campaign_adventures_desc"_sym, "Adventures Completed"));
    rings->Add("variant_progress"_sym, game::Text("collections_campaign_variants_desc"_sym, "Variants Completed"));
    rings->Add("claimed_rewards"_sym, game::Text("collections_campaign_rewards_desc"_sym, "Unique Campaign Unlocks"));
    // The rewards are a child of the rings, not of the panel, so they move and hide along with
    // them.
    rings->addChild(rewards);
    list->LendFromPool(Bind<&CollectionCampaignPanel::FillRow>(this));
    addChild(frame);
    addChild(filter);
}

void CollectionCampaignPanel::ShowProgress()
{
    rings->Update(campaign, true); // nothing of it is sold
    rewards->Update(campaign.SpecialRewards());
}

// --- Adventures, each with its variants

bool CollectionCampaignPanel::PassesFilter(const AdventureDef& adventure) const
{
    const Symbol wanted = filter->GetFilterStateByName({});
    // An adventure without variants never passes here, since there is none that could be
    // incomplete.
    if (wanted == "incomplete_variants"_sym)
        return std::ranges::any_of(adventure.Variants(),
            [&](const AdventureDef* variant) { return !campaign.IsAdventureComplete(variant->ID); });
    if (wanted == "with_special_rewards"_sym)
        return std::ranges::any_of(adventure.Series(),
            [](const AdventureDef* each) { return !CampaignSummaryHandler::SpecialRewardsOf(*each).empty(); });
    return true;
}

void CollectionCampaignPanel::Refresh()
{
    // No rows before Layout has given them a width; Layout calls this again at its end.
    if (rowSize.x <= 0)
        return;
    std::vector<Ref<AdventureDef>> shown;
    // Variants get no row of their own; they count only through their adventure, as in
    // PassesFilter.
    for (const Ref<AdventureDef>& adventure : campaign.Campaign().Adventures())
        if (!adventure->IsVariant() && PassesFilter(*adventure))
            shown.push_back(adventure);
    list->SetItems(shown, std::int32_t(rowSize.x), std::int32_t(rowSize.y));
}

void CollectionCampaignPanel::FillRow(CampaignAdventureEntry& row, const Ref<AdventureDef>& adventure)
{
    // A pooled row may have shown another adventure before, so contents, callback and size are all
    // set each time.
    row.Init(*adventure, campaign);
    row.OnOpen = Bind<&CollectionCampaignPanel::Open>(this);
    row.Layout(std::int32_t(rowSize.x), std::int32_t(rowSize.y));
}

// --- Layout

void CollectionCampaignPanel::Layout(std::int32_t width, std::int32_t height)
{
    const float scale = DataSummaryUtils::ElementScale(1), forFilter = std::floor(filterRoom * scale);
    rewards->SetVisible(!campaign.SpecialRewards().empty());
    rewards->Layout();
    // What the rings leave over is for the list. At scale 1, the filter takes 24 off its top: an
    // area from 200 with a height of 400 becomes one from 224 with 376, and its lower edge stays
    // put.
    Rect area = rings->Layout(width, height);
    area.y += forFilter; // below the rewards
    area.height -= forFilter;
    rowSize = {frame->Layout(area), std::floor(rowHeight * DataSummaryUtils::ElementScale())};
    filter->Layout(std::int32_t(filterWidth * scale));
    frame->PlaceAbove(filter);
    // Must follow the setting of rowSize, which Refresh passes to the list.
    Refresh();
}

}
