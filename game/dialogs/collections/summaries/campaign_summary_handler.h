#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/completion/data_summary_handler.h"

namespace game
{

class CampaignSummaryHandler : public DataSummaryHandler
{
public:
    explicit CampaignSummaryHandler(CampaignDef& campaign);
    bool IsAdventureComplete(std::int32_t adventureID) const;
    bool IsAdventureAvailable(std::int32_t adventureID) const;
};

}
