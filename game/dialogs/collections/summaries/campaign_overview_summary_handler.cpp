/*
 * Keeps one handler for each permanent campaign and adds their progress up to five figures for the
 * whole collection. Refresh() makes the handlers, and ReadData() then hands each its own part of
 * the data and sums the results, so campaigns without a handler are not counted. The page shows
 * the sums as rings beside a scrolling grid of boxes, each of which opens the page of its
 * campaign. Other code reaches the same handlers by campaign ID through the user's completion
 * data.
 */
#include "game/dialogs/collections/summaries/campaign_overview_summary_handler.h"

#include "base/text.h"
#include "engine/ui/scroll/scroll_window.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/progress_rings.h"
#include "game/dialogs/collections/stat_panel.h"
#include "game/dialogs/collections/summaries/campaign_summary_handler.h"
#include "game/dialogs/collections/summary_box_item.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/completion/user_completion_handler.h"

namespace game
{

namespace
{

// Two rings count the same campaigns by different rules, so they share this text and differ only
// in the coloured note behind it.
std::string CompletedLabel(Symbol noteKey, std::string_view note)
{
    return base::Concat(Text("collections_campaign_overview_completed_desc"_sym, "Campaigns Completed"), " ",
        engine::Drawable::WithColor("7D7D7D", Text(noteKey, note)));
}

}

CampaignOverviewSummaryHandler::CampaignOverviewSummaryHandler() : DataSummaryHandler(StatType::Shared) { }

bool CampaignOverviewSummaryHandler::Disabled() const
{
    return !UserData::Instance().CompletionHandler().IsTutorialCompleted;
}

std::string CampaignOverviewSummaryHandler::PanelName() const
{
    return Text("collections_campaign_overview_panel_name"_sym, "Campaign Completion");
}

std::string CampaignOverviewSummaryHandler::ShortName() const
{
    return Text("collections_campaign_overview_short_name"_sym, "Campaigns");
}

std::string CampaignOverviewSummaryHandler::Description() const
{
    return Text("collections_campaign_overview_desc"_sym, "$amount Campaign Progress");
}

SummaryBoxLook CampaignOverviewSummaryHandler::BoxLook() const
{
    return {.IconGraphicID = 21796};
}

// --- Campaigns

CampaignSummaryHandler* CampaignOverviewSummaryHandler::GetHandlerByCampaignID(std::int32_t campaignID)
{
    // Asks for the registered overview instead of using an instance at hand. Callers must expect
    // null, which is the result when no overview is registered.
    const auto* const all = UserData::Instance().CompletionHandler().GetHandler<CampaignOverviewSummaryHandler>();
    return all ? all->campaigns.Get(campaignID).Get() : nullptr;
}

bool CampaignOverviewSummaryHandler::IsAdventureComplete(const AdventureDef& adventure)
{
    const CampaignSummaryHandler* const campaign = GetHandlerByCampaignID(adventure.CampaignID);
    // An adventure whose campaign has no handler counts as not complete.
    return campaign && campaign->IsAdventureComplete(adventure.ID);
}

Json CampaignOverviewSummaryHandler::GetAllCampaignCompletionData() const
{
    Json all = Json::Dictionary();
    // Keyed by the campaign's ID written as text, the same form in which ReadData() looks the
    // records up.
    for (const auto& [id, campaign] : campaigns)
        all.Set(Symbol(base::Concat(id)), campaign->Record());
    return all;
}

void CampaignOverviewSummaryHandler::Refresh()
{
    LockedDescription = Text("collections_category_after_adventure"_sym, "");
    // Only campaigns that have no handler yet get one. Those already there keep their progress,
    // and pointers to them stay valid through later calls.
    for (const Ref<CampaignDef>& campaign : OstvarsGameDataSet::Instance().CampaignDefines())
        if (campaign->IsPermanentCampaign() && !campaigns.Contains(campaign->ID))
            campaigns[campaign->ID] = New<CampaignSummaryHandler>(*campaign);
}

void CampaignOverviewSummaryHandler::ReadData(const Json& all)
{
    // Drops the figures of the last call, since the sums below start from zero again.
    Clear();
    CompletionSummaryData rewards, adventures, variants;
    std::int32_t completeBase = 0, completeAll = 0;
    const auto add = [](CompletionSummaryData& sum, const CompletionSummaryData& part) {
        sum.Completed += part.Completed;
        sum.Total += part.Total;
    };
    for (const auto& [id, campaign] : campaigns) {
        // Must come first in the loop: the figures read below are those that this call updates.
        campaign->ReadData(all["campaign"_sym][Symbol(base::Concat(id))]);
        const CompletionSummaryData own = campaign->Progress("adventure_progress"_sym);
        const CompletionSummaryData ownVariants = campaign->Progress("variant_progress"_sym);
        // The adventures' figure includes the variants. A campaign at 12 of 20 with variants at 4
        // of 12 has 8 of 8 without them, so it is complete by its base adventures but not with its
        // variants.
        const CompletionSummaryData main = own.Without(ownVariants);
        add(rewards, campaign->Progress("claimed_rewards"_sym));
        add(adventures, own);
        add(variants, ownVariants);
        completeBase += main.Completed == main.Total;
        completeAll += own.Completed == own.Total;
    }
    // The number of campaigns is the total for both of the last two figures, whereas the first
    // three add up the campaigns' own totals.
    const auto count = std::int32_t(campaigns.Count());
    AddProgressStat("claimed_rewards"_sym, {}, rewards.Completed, rewards.Total, false);
    AddProgressStat("adventure_progress"_sym, {}, adventures.Completed, adventures.Total, false);
    AddProgressStat("variant_progress"_sym, {}, variants.Completed, variants.Total, false);
    AddProgressStat("campaigns_complete_base"_sym, {}, completeBase, count, false);
    AddProgressStat("campaigns_complete_variants"_sym, {}, completeAll, count, false);
}

// --- Its page

void CampaignOverviewSummaryHandler::PopulateStatPanel(StatPanel& panel)
{
    // The rings and the grid are made together on the first opening and only added to the panel
    // again after that. The symbols given to the rings are those that ReadData() uses.
    if (!rings) {
        rings = New<ProgressRings>();
        rings->Add(
            "claimed_rewards"_sym, Text("collections_campaign_overview_rewards_desc"_sym, "Special Campaign Rewards"));
        rings->Add("adventure_progress"_sym,
            Text("collections_campaign_overview_adventures_desc"_sym, "Overall Adventures Completed"));
        rings->Add("variant_progress"_sym,
            Text("collections_campaign_overview_variants_desc"_sym, "Overall Variants Completed"));
        rings->Add("campaigns_complete_base"_sym,
            CompletedLabel("collections_campaign_overview_base_note"_sym, "(Base Adventures Only)"));
        rings->Add("campaigns_complete_variants"_sym,
            CompletedLabel("collections_campaign_overview_variant_note"_sym, "(Including Variants)"));
        boxes = New<engine::ScrollWindow<CampaignSummaryHandler*, SummaryBoxItem>>();
    }
    panel.addChild(rings);
    panel.addChild(boxes);
}

void CampaignOverviewSummaryHandler::InitStatPanel(StatPanel&, bool premium)
{
    // Only the rings are updated here. The boxes follow the switch in the layout that the panel
    // runs next, where FillBoxItem() reads its state.
    rings->Update(*this, premium);
}

// Three columns and at least three rows. Boxes that would be too low for their texts scroll.
void CampaignOverviewSummaryHandler::LayoutStatPanel(StatPanel& panel, std::int32_t width, std::int32_t height)
{
    constexpr std::int32_t columns = 3, leastRows = 3;
    constexpr float leastHeight = 110; // at full size
    const float scale = DataSummaryUtils::ElementScale(1), gap = std::floor(24 * scale);
    // The rings are placed first, and the grid gets the area they leave.
    const Rect area = rings->Layout(width, height);
    // Rounded up to whole rows: 10 campaigns need (10 + 2) / 3 = 4. Four campaigns would need 2
    // and are given 3, so that a few boxes don't fill the whole height.
    const auto rows = float(std::max((std::int32_t(campaigns.Count()) + columns - 1) / columns, leastRows));
    // Gaps lie only between the boxes, two for three columns: a width of 1248 with gaps of 24
    // leaves 1200, or 400 for each box.
    const auto boxWidth = std::int32_t((area.width - gap * (columns - 1)) / columns);
    // At scale 1, a height of 600 gives four rows 132 each. Six rows would get 80, which is raised
    // to 110; with their gaps they take 780, and the grid scrolls.
    const auto boxHeight = std::int32_t(std::max((area.height - gap * (rows - 1)) / rows, leastHeight * scale));
    // Given anew on each layout because it holds copies of the box sizes, and before SetItems(),
    // so that boxes are filled with the new ones.
    boxes->LendFromPool(
        Bind(&panel, [&panel, boxWidth, boxHeight](SummaryBoxItem& box, CampaignSummaryHandler* const& campaign) {
            panel.FillBoxItem(box, *campaign);
            box.Layout(boxWidth, boxHeight);
        }));
    // The list gets plain pointers. The handlers are owned by `campaigns`, which must keep them as
    // long as the grid shows them.
    std::vector<CampaignSummaryHandler*> all;
    for (const auto& [id, campaign] : campaigns)
        all.push_back(campaign);
    boxes->SetPosition(area.Position());
    boxes->Layout(std::int32_t(area.width), std::int32_t(area.height), columns, {gap, gap}, false);
    boxes->SetItems(all, boxWidth, boxHeight);
    boxes->Refresh();
}

}
