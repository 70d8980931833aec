#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/completion/data_summary_handler.h"

namespace game
{

class CollectionPatronPanel;
class PatronShopDataContainer;

// The completion of one patron: adventures under his rules, perks, and what his shop sells only once.
class PatronSummaryHandler : public DataSummaryHandler
{
public:
    explicit PatronSummaryHandler(PatronDef& patron) : patron(patron) { SetDisabled(true); }
    PatronDef& Patron() const { return patron; }
    const Dictionary<std::int32_t, CompletionSummaryData>& Campaigns() const { return campaigns; } // by id
    // The unique ones, bought or not.
    const std::vector<std::pair<PatronShopItemDef*, bool>>& ShopItems() const { return shopItems; }

    Symbol ReferenceName() const override;
    std::string PanelName() const override;
    std::string ShortName() const override;
    std::string Description() const override { return {}; }
    SummaryBoxLook BoxLook() const override;

    void ReadData(const Json& campaignRecords, const PatronShopDataContainer& shops);
    void PopulateStatPanel(StatPanel& panel) override;
    void InitStatPanel(StatPanel& panel, bool premium) override;
    void LayoutStatPanel(StatPanel& panel, std::int32_t width, std::int32_t height) override;

private:
    void ReadCampaigns(const Json& records);
    void ReadShop(const PatronShopDataContainer& shops);

    PatronDef& patron;
    Dictionary<std::int32_t, CompletionSummaryData> campaigns; // in the order of the server
    std::vector<std::pair<PatronShopItemDef*, bool>> shopItems;
    Ref<CollectionPatronPanel> page; // from its first opening on
};

}
