/*
 * Keeps a record of the player's seasons and shows them as a ring of completed seasons above a
 * scrolling list. ReadData turns the server's records into SeasonData by id and derives the stats
 * from the whole collection. PopulateStatPanel makes the ring and the list once, and
 * LayoutStatPanel hands the list its rows, since their size is only known then. The list calls
 * FillRow for the rows it lends out.
 */
#include "game/dialogs/collections/summaries/season_summary_handler.h"

#include "engine/foundation/safe_read.h"
#include "engine/ui/scroll/console_scroll_window.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/list_frame.h"
#include "game/dialogs/collections/progress_rings.h"
#include "game/dialogs/collections/stat_panel.h"
#include "game/dialogs/collections/summary_box_item.h"
#include "game/user/account/user_data.h"
#include "game/user/completion/user_completion_handler.h"

namespace game
{

namespace
{

constexpr float rowHeight = 200; // at full size

SeasonData ReadSeason(const Json& record)
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    SeasonData season{.Name = SafeRead::GetString(record, "n"_sym),
        .GraphicID = SafeRead::Int(record, "gl"_sym),
        .LevelReached = SafeRead::Int(record, "l"_sym),
        .RewardsClaimed = SafeRead::Int(record, "r"_sym),
        .IsCompleted = SafeRead::Int(record, "c"_sym) > 0,
        .HasPass = SafeRead::Int(record, "p"_sym) > 0,
        .Currency = definitions.GetResetCurrencyDefByID(SafeRead::Int(record, "rc"_sym))};
    // Heroes without a definition are dropped, so the list can be shorter than the one sent.
    for (const std::int32_t id : SafeRead::ListInt(record, "h"_sym))
        if (HeroDef* const hero = definitions.GetHeroDefByID(id))
            season.Heroes.push_back(hero);
    return season;
}

}

SeasonSummaryHandler::SeasonSummaryHandler() : DataSummaryHandler(StatType::Server) { }

bool SeasonSummaryHandler::Disabled() const
{
    // Asked afresh at each call, so it follows the tutorial without a refresh; SetDisabled has no
    // effect on this category.
    return !UserData::Instance().CompletionHandler().IsTutorialCompleted;
}

SummaryBoxLook SeasonSummaryHandler::BoxLook() const
{
    return {.IconGraphicID = 21806};
}

void SeasonSummaryHandler::ReadData(const Json& all)
{
    // Clears the stats while seasonsByID keeps its entries. A season that is told again is
    // replaced as a whole.
    Clear();
    if (all.Has("season"_sym))
        for (const auto& [id, record] : SafeRead::DictIntDictStrObj(all, "season"_sym))
            seasonsByID[id] = ReadSeason(*record);

    std::int32_t completed = 0, highestLevel = 0, rewards = 0, passes = 0;
    // Runs over the kept seasons as well as those just read. Seasons at levels 10 and 25, only the
    // first completed, give 1/2 completed and a highest level of 25.
    for (const auto& [id, season] : seasonsByID) {
        completed += season.IsCompleted;
        highestLevel = std::max(highestLevel, season.LevelReached);
        rewards += season.RewardsClaimed;
        passes += season.HasPass;
    }
    AddProgressStat("seasons_completed"_sym, {}, completed, std::int32_t(seasonsByID.Count()), false);
    // This stat and the two after it are plain amounts, passed as the value with 0 for both
    // completed and total.
    AddProgressStat("highest_level"_sym, highestLevel, 0, 0, false);
    AddProgressStat("rewards_claimed"_sym, rewards, 0, 0, false);
    AddProgressStat("passes_purchased"_sym, passes, 0, 0, false);
}

// --- Its page

void SeasonSummaryHandler::PopulateStatPanel(StatPanel& panel)
{
    if (!rings) {
        rings = New<ProgressRings>();
        rings->Add("seasons_completed"_sym, "Completed Seasons");
        list = New<engine::ConsoleScrollWindow<SeasonData, SeasonItem>>();
        // Pooled rows may have shown another season before, so FillRow sets both content and size
        // each time.
        list->LendFromPool(Bind<&SeasonSummaryHandler::FillRow>(this));
        frame = New<ListFrame>(*list);
    }
    panel.addChild(rings);
    panel.addChild(frame);
}

void SeasonSummaryHandler::InitStatPanel(StatPanel&, bool premium)
{
    rings->Update(*this, premium);
}

void SeasonSummaryHandler::LayoutStatPanel(StatPanel&, std::int32_t width, std::int32_t height)
{
    // The rings take the top, the frame gets what is left and returns the width for the rows.
    // rowSize must be set before SetItems, because FillRow reads it when the list asks for rows.
    rowSize = {frame->Layout(rings->Layout(width, height)), std::floor(rowHeight * DataSummaryUtils::ElementScale(1))};
    std::vector<SeasonData> seasons;
    for (const auto& [id, season] : seasonsByID)
        seasons.push_back(season);
    list->SetItems(seasons, std::int32_t(rowSize.x), std::int32_t(rowSize.y));
}

void SeasonSummaryHandler::FillRow(SeasonItem& row, const SeasonData& season) const
{
    row.Init(season);
    row.Layout(rowSize.x, rowSize.y);
}

}
