#pragma once

#include "game/dialogs/collections/labelled_progress_bar.h"
#include "game/names.h"
#include "game/user/completion/data_summary_handler.h"
#include "game/user/completion/patron_shop_data_container.h"

namespace game
{

class PatronSummaryHandler;
class ProgressBarListBox;
class ProgressRings;
class SummaryBoxItem;

// The collection of patrons: a category for each, and what they come to.
class PatronOverviewSummaryHandler : public DataSummaryHandler
{
public:
    PatronOverviewSummaryHandler();
    Symbol ReferenceName() const override { return "campaign"_sym; } // their adventures are told with it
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
    void AddPage();
    std::vector<ProgressBarData> CampaignBars() const;

    PatronShopDataContainer shops;
    Json campaignRecords; // by id, as the server told
    std::vector<Ref<PatronSummaryHandler>> patrons; // from the first refresh on
    Ref<ProgressRings> rings; // from the page's first opening on
    Ref<engine::Drawable> frame;
    Ref<ProgressBarListBox> campaigns;
    std::vector<Weak<SummaryBoxItem>> boxes; // of the page that is shown
};

}
