/*
 * Keeps one record per Tikkor core, counts the owned ones as progress and shows both on a page of
 * rings and a scrolling list. Refresh builds the records from the core defines and the user's
 * data, ReadData then merges stored values into them, and SaveData writes them out again.
 * PopulateStatPanel has to run before InitStatPanel and LayoutStatPanel, because it makes the
 * rings, the list and the frame that those two use.
 */
#include "game/dialogs/collections/summaries/tikkor_summary_handler.h"

#include "base/text.h"
#include "engine/ui/scroll/console_scroll_window.h"
#include "game/defs/features/tikkor_core_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/list_frame.h"
#include "game/dialogs/collections/progress_rings.h"
#include "game/dialogs/collections/stat_panel.h"
#include "game/dialogs/collections/summary_box_item.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/completion/user_completion_handler.h"
#include "game/user/features/user_tikkor_handler.h"

namespace game
{

namespace
{

constexpr float leastRowWidth = 700, rowHeight = 160; // at full size

}

TikkorSummaryHandler::TikkorSummaryHandler() : DataSummaryHandler(StatType::Shared) { }

std::string TikkorSummaryHandler::PanelName() const
{
    return Text("collections_tikkor_panel_name"_sym, "Tikkor Completion");
}

std::string TikkorSummaryHandler::ShortName() const
{
    return Text("collections_tikkor_short_name"_sym, "Tikkor Cores");
}

std::string TikkorSummaryHandler::Description() const
{
    return Text("collections_tikkor_desc"_sym, "$amount Tikkor Progress");
}

SummaryBoxLook TikkorSummaryHandler::BoxLook() const
{
    return {.IconGraphicID = 21803};
}

// Rebuilds the list of records in the order of the core defines. A core that already had a record
// keeps its bests, and a new one starts empty.
void TikkorSummaryHandler::Refresh()
{
    Clear();
    LockedDescription = Text("collections_category_second_core"_sym, "");
    const UserTikkorHandler& user = UserData::Instance().TikkorHandler();
    SetDisabled(user.TikkorSaves().size() < 2); // nothing to compare yet
    CompletionSummaryData standard, all;
    std::vector<CoreRecord> found;
    for (const Ref<TikkorCoreDef>& core : OstvarsGameDataSet::Instance().TikkorCoreDefines()) {
        // Looked up by core, not by index, so the defines may change their order between two
        // calls.
        const auto known = std::ranges::find(cores, core.Get(), &CoreRecord::Core);
        CoreRecord& record = found.emplace_back(known == cores.end() ? CoreRecord{core} : *known);
        record.Owned = user.GetTikkorCoreData(core->ID);
        record.Measure();
        // A premium core puts a null in the second place and counts only in "all". With 4 of 10
        // standard and 1 of 5 premium cores owned, standard becomes 4/10 and all 5/15.
        for (CompletionSummaryData* const counted : {&all, core->IsPremium ? nullptr : &standard})
            if (counted) {
                counted->Completed += record.Owned != nullptr;
                ++counted->Total;
            }
    }
    // Replaced only after the loop, which still searches the old records.
    cores = std::move(found);
    // Both stats share one name and differ in the premium flag, by which InitStatPanel finds them
    // again.
    AddProgressStat("cores_unlocked"_sym, {}, standard.Completed, standard.Total, false);
    AddProgressStat("cores_unlocked"_sym, {}, all.Completed, all.Total, true);
}

void TikkorSummaryHandler::ReadData(const Json& all)
{
    // Goes through the existing records, so Refresh must have filled them before; stored cores
    // without a record are passed over.
    for (CoreRecord& record : cores)
        record.ReadData(all["tikkor"_sym][Symbol(base::Concat(record.Core->ID))]);
    const UserData& user = UserData::Instance();
    // The total is one more than the number of split adventures: 5 of them give 6.
    AddProgressStat("instances_unlocked"_sym, {}, std::int32_t(user.UserGameInstances().Count()),
        std::int32_t(user.CompletionHandler().SplitThePartyAdventureIDs.size()) + 1, false);
}

Json TikkorSummaryHandler::SaveData() const
{
    Json saved = Json::Dictionary();
    for (const CoreRecord& record : cores)
        saved.Set(Symbol(base::Concat(record.Core->ID)), record.SaveData());
    return saved;
}

// --- Its page

void TikkorSummaryHandler::PopulateStatPanel(StatPanel& panel)
{
    // Built at the first opening and used again later; the panel only gets them added anew.
    if (!rings) {
        rings = New<ProgressRings>();
        rings->Add("instances_unlocked"_sym, Text("collections_tikkor_parties_unlocked_desc"_sym, "Parties Unlocked"));
        rings->Add(
            "cores_unlocked"_sym, Text("collections_tikkor_cores_unlocked_desc"_sym, "Standard Tikkor Cores Unlocked"));
        rings->Add(
            "premium"_sym, Text("collections_tikkor_cores_unlocked_premium_desc"_sym, "Premium Tikkor Cores Unlocked"));
        list = New<engine::ConsoleScrollWindow<CoreRecord, TikkorCoreBox>>();
        list->LendFromPool(Bind<&TikkorSummaryHandler::FillRow>(this));
        list->SnaplessScroll = true;
        list->Reactive = true;
        frame = New<ListFrame>(*list);
    }
    panel.addChild(rings);
    panel.addChild(frame);
}

void TikkorSummaryHandler::InitStatPanel(StatPanel&, bool)
{
    // Goes first, as the two core rings get their own figures below.
    rings->Update(*this, true);
    const CompletionSummaryData* const standard = GetProgressStat("cores_unlocked"_sym, false);
    const CompletionSummaryData* const all = GetProgressStat("cores_unlocked"_sym, true);
    if (!standard || !all)
        return;
    rings->Show("cores_unlocked"_sym, *standard);
    // The wider stat includes the standard cores, so they are taken out: 5/15 without 4/10 leaves
    // 1/5.
    rings->Show("premium"_sym, all->Without(*standard));
}

void TikkorSummaryHandler::LayoutStatPanel(StatPanel&, std::int32_t width, std::int32_t height)
{
    // Set before SetItems, since FillRow reads it for the rows. The rings are laid out first, and
    // what they return is the room for the list. At a scale of 0.5 a row is 80 high.
    rowSize = {frame->Layout(rings->Layout(width, height), leastRowWidth),
        std::floor(rowHeight * DataSummaryUtils::ElementScale(1))};
    list->SetItems(cores, std::int32_t(rowSize.x), std::int32_t(rowSize.y));
}

void TikkorSummaryHandler::FillRow(TikkorCoreBox& row, const CoreRecord& record) const
{
    row.Init(record);
    row.Layout(rowSize.x, rowSize.y);
}

}
