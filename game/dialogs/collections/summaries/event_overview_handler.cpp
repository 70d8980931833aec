#include "game/dialogs/collections/summaries/event_overview_handler.h"

#include "base/number.h"
#include "game/dialogs/collections/summaries/event_summary_handler.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/completion/user_completion_handler.h"

namespace game
{

EventOverviewHandler::EventOverviewHandler() : DataSummaryHandler(StatType::Server)
{
    SetVisible(false);
}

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

void EventOverviewHandler::ReadData(const Json& all)
{
    Clear();
    events.clear();
    if (const auto* const told = all["event"_sym].AsDictionary())
        for (const auto& [id, record] : *told)
            if (const std::optional<std::int64_t> number = base::ParseInteger(id.Text()))
                events.emplace_back(New<EventSummaryHandler>(std::int32_t(*number)))->ReadData(record);

    const auto count = std::int32_t(events.size());
    CompletionSummaryData recruited, progress;
    std::int32_t joined = 0, completed = 0;
    for (const Ref<EventSummaryHandler>& event : events) {
        const CompletionSummaryData own = event->GetProgressData(false);
        if (const CompletionSummaryData* const heroes = event->GetProgressStat("valdruns_recruited"_sym, false)) {
            recruited.Completed += heroes->Completed;
            recruited.Total += heroes->Total;
        }
        progress.Completed += own.Completed;
        progress.Total += own.Total;
        joined += event->YearsCompleted() > 0;
        completed += own.Total > 0 && own.Completed == own.Total;
    }
    AddProgressStat("events_participated_in"_sym, {}, joined, count, false);
    AddProgressStat("valdruns_recruited"_sym, {}, recruited.Completed, recruited.Total, false);
    AddProgressStat("events_completed"_sym, {}, completed, count, false);
    AddProgressStat("progress"_sym, {}, progress.Completed, progress.Total, false);
}

}
