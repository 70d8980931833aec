/*
 * Adds up the bought levels of blessings by favor and tier and shows them as two rings and a list
 * with one row for each favor. Refresh() builds `favors`, and the progress figures, the height of
 * the rows and the list's items all come from it. The rings, the list and its frame are made when
 * the page is first opened and used again later, so PopulateStatPanel() must come before the other
 * two page methods.
 */
#include "game/dialogs/collections/summaries/blessing_overview_summary_handler.h"

#include "engine/ui/scroll/console_scroll_window.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/defs/progress/reset_tier_def.h"
#include "game/defs/progress/reset_upgrade_def.h"
#include "game/dialogs/collections/favour_summary_list_item.h"
#include "game/dialogs/collections/list_frame.h"
#include "game/dialogs/collections/progress_rings.h"
#include "game/dialogs/collections/stat_panel.h"
#include "game/dialogs/collections/summary_box_item.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/completion/user_completion_handler.h"
#include "game/user/features/user_reset_upgrade_handler.h"

namespace game
{

namespace
{

constexpr float leastRowWidth = 640; // at full size

}

bool BlessingOverviewSummaryHandler::Disabled() const
{
    return !UserData::Instance().CompletionHandler().IsTutorialCompleted;
}

std::string BlessingOverviewSummaryHandler::PanelName() const
{
    return Text("collections_blessing_overview_panel_name"_sym, "Blessing Collection");
}

std::string BlessingOverviewSummaryHandler::ShortName() const
{
    return Text("collections_blessing_overview_short_name"_sym, "Blessings");
}

std::string BlessingOverviewSummaryHandler::Description() const
{
    return Text("collections_blessing_overview_desc"_sym, "$amount Blessing Progress");
}

SummaryBoxLook BlessingOverviewSummaryHandler::BoxLook() const
{
    return {.IconGraphicID = 21795};
}

void BlessingOverviewSummaryHandler::Refresh()
{
    Clear();
    LockedDescription = Text("collections_category_after_adventure"_sym, "");
    // The favors are collected anew on each call; without this, a second refresh would list them
    // twice.
    favors.clear();
    for (const Ref<ResetCurrencyDef>& favor : OstvarsGameDataSet::Instance().ResetCurrencyDefines()) {
        FavorBlessings blessings{favor, {}};
        for (const Ref<ResetTierDef>& tier : UserData::Instance().ResetUpgradeHandler().ResetTierDefs())
            if (tier->ResetCurrencyId == favor->ID) {
                // The entry is made on first access, so a tier without blessings still counts as
                // one when the height of the rows is chosen.
                CompletionSummaryData& part = blessings.Tiers[tier->TierID];
                for (const Ref<ResetUpgradeDef>& blessing : tier->UpgradeDefs) {
                    // Levels are counted, not blessings: one at level 3 of 5 adds 3 and 5.
                    part.Completed += blessing->Progress;
                    part.Total += blessing->Levels;
                }
            }
        // A favor without tiers gets no row and isn't counted among the deities either.
        if (!blessings.Tiers.empty())
            favors.push_back(std::move(blessings));
    }
    CompletionSummaryData levels;
    std::int32_t complete = 0;
    for (const FavorBlessings& blessings : favors) {
        const CompletionSummaryData own = blessings.All();
        levels.Completed += own.Completed;
        levels.Total += own.Total;
        // Without the test for a total, a favor with no levels would count as maxed, since 0
        // equals 0. Favors at 10 of 10, 4 of 8 and 0 of 0 give 14 of 18 levels and 1 of 3 deities.
        complete += own.Total > 0 && own.Completed == own.Total;
    }
    AddProgressStat("blessings_owned"_sym, {}, levels.Completed, levels.Total, false);
    AddProgressStat("maxed_deities"_sym, {}, complete, std::int32_t(favors.size()), false);
}

// --- Its page

void BlessingOverviewSummaryHandler::PopulateStatPanel(StatPanel& panel)
{
    // The three nodes are made together, so testing one of them is enough.
    if (!rings) {
        rings = New<ProgressRings>();
        // The symbols are those under which Refresh() adds its figures, and must stay the same in
        // both places.
        rings->Add(
            "blessings_owned"_sym, Text("collections_blessing_overview_purchased_desc"_sym, "Blessings Purchased"));
        rings->Add("maxed_deities"_sym, Text("collections_blessing_overview_deities_desc"_sym, "Deities Maxed"));
        list = New<engine::ConsoleScrollWindow<FavorBlessings, FavourSummaryListItem>>();
        list->LendFromPool(Bind<&BlessingOverviewSummaryHandler::FillRow>(this));
        list->SnaplessScroll = true;
        list->Reactive = true;
        frame = New<ListFrame>(*list);
    }
    panel.addChild(rings);
    panel.addChild(frame);
}

void BlessingOverviewSummaryHandler::InitStatPanel(StatPanel&, bool)
{
    rings->Update(*this, true); // nothing of it is sold
}

void BlessingOverviewSummaryHandler::LayoutStatPanel(StatPanel&, std::int32_t width, std::int32_t height)
{
    // All rows share one height, that of the favor with the most tiers: with favors of 3 and 5
    // tiers, each row has room for 5. Starting at 1 gives a valid height even if there are no
    // favors.
    std::size_t mostTiers = 1;
    for (const FavorBlessings& blessings : favors)
        mostTiers = std::max(mostTiers, blessings.Tiers.size());
    // Worked out from the inside: the rings take their part of the page, the frame gets what is
    // left and gives the width of a row. It is stored before SetItems() because FillRow() sizes
    // the rows by it.
    rowSize = {frame->Layout(rings->Layout(width, height), leastRowWidth), FavourSummaryListItem::HeightFor(mostTiers)};
    list->SetItems(favors, std::int32_t(rowSize.x), std::int32_t(rowSize.y));
    // Each layout returns to the top, also the one that follows the header's switch.
    list->SetScrollPercent(0, true);
}

void BlessingOverviewSummaryHandler::FillRow(FavourSummaryListItem& row, const FavorBlessings& blessings) const
{
    row.Init(blessings);
    row.Layout(rowSize.x, rowSize.y);
}

}
