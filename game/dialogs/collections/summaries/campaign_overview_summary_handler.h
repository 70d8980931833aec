#pragma once

#include "game/names.h"
#include "game/user/completion/data_summary_handler.h"

namespace game
{

class CampaignSummaryHandler;

class CampaignOverviewSummaryHandler : public DataSummaryHandler
{
public:
    static CampaignSummaryHandler* GetHandlerByCampaignID(std::int32_t campaignID); // from the first refresh on
    Json GetAllCampaignCompletionData() const; // by campaign, as the server told
};

}
