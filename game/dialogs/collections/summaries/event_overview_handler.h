#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/completion/data_summary_handler.h"

namespace game
{

class EventSummaryHandler;

// The collection of events. It has no box among the others, but counts with them, and heroes tell where they came from.
class EventOverviewHandler : public DataSummaryHandler
{
public:
    EventOverviewHandler();
    // The event and year that brought him, none and 0.
    static std::pair<EventSummaryHandler*, std::int32_t> FindEventHeroOrigin(const HeroDef& hero);

    bool Disabled() const override; // until the tutorial is completed
    Symbol ReferenceName() const override { return "event"_sym; }
    std::string PanelName() const override;
    std::string ShortName() const override;
    std::string Description() const override;
    void ReadData(const Json& all) override;

private:
    std::vector<Ref<EventSummaryHandler>> events; // in the order of the server
};

}
