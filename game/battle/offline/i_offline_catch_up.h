#pragma once

#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// The results of one stretch of a party's absence.
struct OfflineSpan {
    ActiveCampaignData& Campaign;
    std::int32_t StartArea; // completed are this one and those before the end
    std::int32_t EndArea;
    std::int32_t IdleSeconds; // time spent in the last area
    float SecondsOnLastArea; // seconds that it really played there
};

// An ability that gathers something by areas or by time, and must do so too where nothing was played. Its handler
// implements this, and that is all: OfflineProgressHandlerV2 knows the upgrades that have such abilities and asks the
// first handler of their effects that has this interface.
class IOfflineCatchUp : public base::Interface
{
public:
    // Once, at the end of a catch-up.
    virtual void CatchUp(const OfflineSpan&) { }
    // Whenever areas are credited without having been played.
    virtual void CatchUpAreas(ActiveCampaignData&, std::int32_t) { }
};

}
