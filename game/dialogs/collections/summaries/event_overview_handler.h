#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/completion/data_summary_handler.h"

namespace game
{

class EventSummaryHandler;

class EventOverviewHandler : public DataSummaryHandler
{
public:
    // The event and year that brought him, none and 0.
    static std::pair<EventSummaryHandler*, std::int32_t> FindEventHeroOrigin(HeroDef& hero);
};

}
