/*
 * Keeps what the player has done in each year of one event, and lends the event's page to the stat
 * panel. ReadData rebuilds the years from the record and then derives the stats from them, while
 * achievements and recruited heroes are looked up in the user's data whenever a year is asked.
 * PopulateStatPanel must come before InitStatPanel and LayoutStatPanel, which use the page it
 * creates.
 */
#include "game/dialogs/collections/summaries/event_summary_handler.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/collections/collection_event_panel.h"
#include "game/dialogs/collections/stat_panel.h"
#include "game/dialogs/collections/summary_box_item.h"
#include "game/user/account/user_achievement_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

// --- A year

std::int32_t EventYear::HighestArea() const
{
    // The maximum starts at 0, which is also the result for a year without adventures.
    const auto& areas = UserData::Instance().StatHandler().HighestAreasByAdventure;
    std::int32_t highest = 0;
    for (const std::int32_t id : AdventureIDs)
        highest = std::max(highest, areas.Get(id));
    return highest;
}

CompletionSummaryData EventYear::Progress() const
{
    // Goes through the year's own adventures, so a completed id that isn't among them can't push
    // the count above the total. Adventures 10 and 11 with 11 and 99 completed, and one of two
    // achievements unlocked, give 2 of 4.
    const auto completed = std::ranges::count_if(AdventureIDs, [this](std::int32_t id) {
        return std::ranges::find(CompletedAdventureIDs, id) != CompletedAdventureIDs.end();
    });
    const auto unlocked = std::ranges::count_if(AchievementIDs,
        [](std::int32_t id) { return UserData::Instance().AchievementHandler().IsAchievementUnlocked(id); });
    return {{}, std::int32_t(completed + unlocked), std::int32_t(AdventureIDs.size() + AchievementIDs.size())};
}

bool EventYear::IsComplete() const
{
    const CompletionSummaryData progress = Progress();
    return progress.Total > 0 && progress.Completed == progress.Total;
}

bool EventYear::IsHeroRecruited() const
{
    // The type is qualified because the member Hero hides its name here. A year without a hero, or
    // one the user has no entry for, ends in null and counts as not recruited.
    const game::Hero* const own = Hero ? UserData::Instance().HeroHandler().GetHeroByID(Hero->ID) : nullptr;
    return own && own->Owned;
}

// --- The event

Symbol EventSummaryHandler::ReferenceName() const
{
    return Symbol(base::Concat(eventID));
}

SummaryBoxLook EventSummaryHandler::BoxLook() const
{
    return {.IconGraphicID = 21799, .TitleGraphicID = graphicID};
}

std::int32_t EventSummaryHandler::YearsCompleted() const
{
    return std::int32_t(std::ranges::count_if(years, &EventYear::IsComplete));
}

std::int32_t EventSummaryHandler::GetHeroYear(const HeroDef& hero) const
{
    // Compares addresses, not ids, so the hero must be the very definition object that the game
    // data returned in ReadData. If he came in several years, the first is told.
    const auto found = std::ranges::find(years, &hero, &EventYear::Hero);
    return found == years.end() ? 0 : found->Year;
}

void EventSummaryHandler::ReadData(const Json& own)
{
    Clear();
    name = SafeRead::GetString(own, "n"_sym);
    graphicID = SafeRead::Int(own, "g"_sym);
    years.clear();
    // The record doesn't number the years; their position does. The size is taken before the entry
    // is added, so the first gets 1, which leaves 0 free to mean no year in GetHeroYear.
    for (const Json& year : own["y"_sym].Items())
        years.push_back({.Year = std::int32_t(years.size()) + 1,
            .Hero = OstvarsGameDataSet::Instance().GetHeroDefByID(SafeRead::Int(year, "h"_sym)),
            .GraphicID = SafeRead::Int(year, "g"_sym),
            .AdventureIDs = SafeRead::ListInt(year, "v"_sym),
            .CompletedAdventureIDs = SafeRead::ListInt(year, "c"_sym),
            .AchievementIDs = SafeRead::ListInt(year, "a"_sym)});
    const auto count = std::int32_t(years.size());
    // Taken from the user's heroes at this moment; the stat doesn't follow a later recruitment
    // until the record is read again.
    const auto recruited = std::int32_t(std::ranges::count_if(years, &EventYear::IsHeroRecruited));
    AddProgressStat("valdruns_recruited"_sym, {}, recruited, count, false);
    AddProgressStat("completed_years"_sym, {}, YearsCompleted(), count, false);
}

// --- Its page

void EventSummaryHandler::PopulateStatPanel(StatPanel& panel)
{
    if (!page)
        page = New<CollectionEventPanel>(*this);
    panel.addChild(page);
}

void EventSummaryHandler::InitStatPanel(StatPanel&, bool)
{
    page->ShowProgress();
}

void EventSummaryHandler::LayoutStatPanel(StatPanel&, std::int32_t width, std::int32_t height)
{
    page->Layout(width, height);
}

}
