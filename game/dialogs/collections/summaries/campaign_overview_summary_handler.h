#pragma once

#include "engine/ui/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"
#include "game/user/completion/data_summary_handler.h"

namespace game
{

class CampaignSummaryHandler;
class ProgressRings;
class SummaryBoxItem;

// The collection of campaigns: a category for each permanent one, and what they come to.
class CampaignOverviewSummaryHandler : public DataSummaryHandler
{
public:
    CampaignOverviewSummaryHandler();
    static CampaignSummaryHandler* GetHandlerByCampaignID(std::int32_t campaignID); // from the first refresh on
    static bool IsAdventureComplete(const AdventureDef& adventure); // as far as its campaign is listed
    Json GetAllCampaignCompletionData() const; // by campaign, as the server told

    bool Disabled() const override; // until the tutorial is completed
    Symbol ReferenceName() const override { return "campaign"_sym; }
    std::string PanelName() const override;
    std::string ShortName() const override;
    std::string Description() const override;
    SummaryBoxLook BoxLook() const override;

    void Refresh() override;
    void ReadData(const Json& all) override;
    void PopulateStatPanel(StatPanel& panel) override;
    void InitStatPanel(StatPanel& panel, bool premium) override;
    void LayoutStatPanel(StatPanel& panel, std::int32_t width, std::int32_t height) override;

private:
    Dictionary<std::int32_t, Ref<CampaignSummaryHandler>> campaigns; // by id, from the first refresh on
    Ref<ProgressRings> rings; // from the page's first opening on
    Ref<engine::ScrollWindow<CampaignSummaryHandler*, SummaryBoxItem>> boxes;
};

}
