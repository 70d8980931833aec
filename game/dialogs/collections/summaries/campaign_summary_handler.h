#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/completion/data_summary_handler.h"

namespace game
{

class CollectionCampaignPanel;

// A remarkable reward of an adventure.
struct SpecialReward {
    Ref<AdventureRewardData> Data;
    bool Claimed = false;
};

// The adventures of one campaign. The server tells which of them are completed.
class CampaignSummaryHandler : public DataSummaryHandler
{
public:
    explicit CampaignSummaryHandler(CampaignDef& campaign);
    bool IsAdventureComplete(std::int32_t adventureID) const;
    bool IsAdventureAvailable(std::int32_t adventureID) const;
    CampaignDef& Campaign() const { return campaign; }
    const Json& Record() const { return record; } // as the server told it
    CompletionSummaryData Progress(Symbol stat) const; // 0/0 for an unknown one
    const std::vector<SpecialReward>& SpecialRewards() const { return rewards; }
    static std::vector<AdventureRewardData*> SpecialRewardsOf(const AdventureDef& adventure);

    // The pages of an adventure. They stay, with what they have loaded.
    DataSummaryHandler& JournalOf(AdventureDef& adventure);
    DataSummaryHandler& MonstersOf(AdventureDef& adventure);

    Symbol ReferenceName() const override;
    std::string PanelName() const override;
    std::string ShortName() const override;
    std::string Description() const override { return {}; }
    SummaryBoxLook BoxLook() const override;

    void ReadData(const Json& own) override; // this campaign's part of the record
    void PopulateStatPanel(StatPanel& panel) override;
    void InitStatPanel(StatPanel& panel, bool premium) override;
    void LayoutStatPanel(StatPanel& panel, std::int32_t width, std::int32_t height) override;

private:
    void ReadLock();
    void ReadRewards();

    CampaignDef& campaign;
    Json record;
    Set<std::int32_t> adventures;
    Set<std::int32_t> completed;
    std::vector<SpecialReward> rewards;
    Dictionary<std::int32_t, Ref<DataSummaryHandler>> journals; // by adventure
    Dictionary<std::int32_t, Ref<DataSummaryHandler>> monsters;
    Ref<CollectionCampaignPanel> page; // from its first opening on; its filter stays
};

}
