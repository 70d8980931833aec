#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/completion/data_summary_handler.h"

namespace game
{

class EventSummaryHandler : public DataSummaryHandler
{
public:
    explicit EventSummaryHandler(std::int32_t eventID);
    std::int32_t YearsCompleted() const;
    std::int32_t GetHeroYear(HeroDef& hero) const;
};

}
