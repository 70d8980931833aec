/*
 * Builds one handler per event from the server's record, sums their progress into its own stats
 * and shows them as a sortable list of tiles. ReadData replaces all event handlers, so pointers to
 * them shouldn't be kept beyond the next reading. For the page, PopulateStatPanel creates the
 * parts and notes the panel, and LayoutStatPanel then sets the tile size and calls Fill, which
 * hands the sorted events to the list. The list calls back FillTile for its boxes, and a change of
 * the sorting leads to Fill again.
 */
#include "game/dialogs/collections/summaries/event_overview_handler.h"

#include "base/number.h"
#include "base/sort_key.h"
#include "engine/ui/kit.h"
#include "engine/ui/lists/single_sort.h"
#include "engine/ui/scroll/console_scroll_window.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/list_frame.h"
#include "game/dialogs/collections/progress_rings.h"
#include "game/dialogs/collections/stat_panel.h"
#include "game/dialogs/collections/summaries/event_summary_handler.h"
#include "game/dialogs/collections/summary_box_item.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/completion/user_completion_handler.h"
#include "game/user/features/user_special_events.h"
#include "game/widgets/titled_sort_filters.h"

namespace game
{

namespace
{

// The first is a lower bound that the frame gets for the tile width; the height is scaled in
// LayoutStatPanel.
constexpr float leastTileWidth = 500, tileHeight = 130; // at full size
constexpr std::int32_t sortWidth = 300;

}

EventOverviewHandler::EventOverviewHandler() : DataSummaryHandler(StatType::Server)
{
    SetVisible(false);
}

// Asks each event in the order of the server and stops at the first that has the hero, so a hero
// of several events is told with the earliest in that order. Without a registered handler the
// answer is none and 0, as for an unknown hero.
std::pair<EventSummaryHandler*, std::int32_t> EventOverviewHandler::FindEventHeroOrigin(const HeroDef& hero)
{
    if (const auto* const all = UserData::Instance().CompletionHandler().GetHandler<EventOverviewHandler>())
        for (const Ref<EventSummaryHandler>& event : all->events)
            if (const std::int32_t year = event->GetHeroYear(hero); year > 0)
                return {event, year};
    return {nullptr, 0};
}

bool EventOverviewHandler::Disabled() const
{
    return !UserData::Instance().CompletionHandler().IsTutorialCompleted;
}

std::string EventOverviewHandler::PanelName() const
{
    return Text("collections_event_overview_panel_name"_sym, "Event Completion");
}

std::string EventOverviewHandler::ShortName() const
{
    return Text("collections_event_overview_short_name"_sym, "Events");
}

std::string EventOverviewHandler::Description() const
{
    return Text("collections_event_overview_desc"_sym, "$amount Event Progress");
}

SummaryBoxLook EventOverviewHandler::BoxLook() const
{
    return {.IconGraphicID = 21799};
}

void EventOverviewHandler::ReadData(const Json& all)
{
    Clear();
    events.clear();
    // Without such a dictionary the events stay empty, and all stats below come to 0 of 0. A key
    // that isn't an integer is skipped; the others become event ids, and each handler reads its
    // own part as soon as it is added.
    if (const auto* const told = all["event"_sym].AsDictionary())
        for (const auto& [id, record] : *told)
            if (const std::optional<std::int64_t> number = base::ParseInteger(id.Text()))
                events.emplace_back(New<EventSummaryHandler>(std::int32_t(*number)))->ReadData(record);

    const auto count = std::int32_t(events.size());
    // Sums over all events: 2 of 3 heroes in one and 0 of 1 in another give 2 of 4.
    CompletionSummaryData recruited, progress;
    std::int32_t joined = 0, completed = 0;
    for (const Ref<EventSummaryHandler>& event : events) {
        const CompletionSummaryData own = event->GetProgressData(false);
        // Null if the event has no such stat; it then adds nothing to the sum.
        if (const CompletionSummaryData* const heroes = event->GetProgressStat("valdruns_recruited"_sym, false)) {
            recruited.Completed += heroes->Completed;
            recruited.Total += heroes->Total;
        }
        progress.Completed += own.Completed;
        progress.Total += own.Total;
        // One completed year is enough for an event to count as joined.
        joined += event->YearsCompleted() > 0;
        // An event with a total of 0 has equal numbers too, but must not count as completed: 5 of
        // 5 counts, 0 of 0 doesn't.
        completed += own.Total > 0 && own.Completed == own.Total;
    }
    AddProgressStat("events_participated_in"_sym, {}, joined, count, false);
    AddProgressStat("valdruns_recruited"_sym, {}, recruited.Completed, recruited.Total, false);
    AddProgressStat("events_completed"_sym, {}, completed, count, false);
    AddProgressStat("progress"_sym, {}, progress.Completed, progress.Total, false);
}

// --- Its page

void EventOverviewHandler::PopulateStatPanel(StatPanel& panel)
{
    // The parts are created together, so the rings stand for all of them in this check.
    if (!rings) {
        rings = New<ProgressRings>();
        rings->Add("events_participated_in"_sym,
            Text("collections_event_overview_participation_desc"_sym, "Events Participated In"));
        rings->Add(
            "valdruns_recruited"_sym, Text("collections_event_overview_valdruns_desc"_sym, "Event Valdruns Recruited"));
        rings->Add("events_completed"_sym, Text("collections_event_overview_completion_desc"_sym, "Events Completed"));
        list = New<engine::ConsoleScrollWindow<Ref<EventSummaryHandler>, SummaryBoxItem>>();
        list->LendFromPool(Bind<&EventOverviewHandler::FillTile>(this));
        frame = New<ListFrame>(*list);
        sort = New<engine::SingleSort>(engine::SortKeys{"name"_sym, "next_appearance"_sym, "annual_order"_sym},
            Bind<&EventOverviewHandler::Fill>(this));
    }
    // Set at each opening and before any layout, because FillTile needs the panel for the boxes.
    shownOn = &panel;
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{rings, frame, sort})
        panel.addChild(part);
}

void EventOverviewHandler::InitStatPanel(StatPanel&, bool)
{
    rings->Update(*this, true); // nothing of it is sold
}

void EventOverviewHandler::LayoutStatPanel(StatPanel&, std::int32_t width, std::int32_t height)
{
    // The rings are laid out first; their result tells the frame where to go on, and the frame's
    // result is the width of a tile.
    tileSize = {frame->Layout(rings->Layout(width, height), leastTileWidth),
        std::floor(tileHeight * DataSummaryUtils::ElementScale(1))};
    sort->Layout(sortWidth);
    frame->PlaceAbove(sort);
    // The items are handed over with their size, so a new layout has to fill the list again.
    Fill();
}

void EventOverviewHandler::Fill()
{
    // Before the first layout there is no width for the tiles. Returning is enough, since
    // LayoutStatPanel fills the list afterwards.
    if (tileSize.x <= 0)
        return;
    const UserSpecialEvents& user = UserData::Instance().SpecialEvents();
    // Events come by their ids, year after year.
    const auto sortEvents = [&user](std::vector<Ref<EventSummaryHandler>>& all, Symbol by) {
        // The id at which the yearly round begins. Ids below it belong after the others, which the
        // pair of a flag and the id brings about. With ids 1 to 5 and a first of 3, the descending
        // sort gives 2, 1, 5, 4, 3; read from the back, that is 3, 4, 5, 1, 2.
        const std::int32_t first = by == "next_appearance"_sym ? user.NextEventId : user.FirstEventId;
        if (by == "name"_sym)
            std::ranges::stable_sort(
                all, std::greater(), [](const auto& event) { return base::SortKey(event->ShortName()); });
        else
            std::ranges::stable_sort(all, std::greater(),
                [first](const auto& event) { return std::pair(event->EventID() < first, event->EventID()); });
    };
    // Sorts a copy, so that events keeps the server's order, on which FindEventHeroOrigin relies.
    // The empty function is the filter: every event stays.
    list->SetItems(TitledSortFilters::FilterSortItems(
                       std::vector(events), *sort, [](auto&, const auto&) { }, sortEvents),
        std::int32_t(tileSize.x), std::int32_t(tileSize.y));
}

void EventOverviewHandler::FillTile(SummaryBoxItem& box, const Ref<EventSummaryHandler>& event)
{
    // A box from the pool may have shown another event or had another size, so both are set each
    // time.
    shownOn->FillBoxItem(box, *event);
    box.Layout(std::int32_t(tileSize.x), std::int32_t(tileSize.y));
}

}
