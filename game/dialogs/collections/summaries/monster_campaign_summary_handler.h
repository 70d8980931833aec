#pragma once

#include "game/defs/forward.h"
#include "game/user/completion/data_summary_handler.h"

namespace game
{

class CollectionMonsterPanel;

// The monsters of one adventure. Its page opens once the adventure is completed.
class MonsterCampaignSummaryHandler : public DataSummaryHandler
{
public:
    explicit MonsterCampaignSummaryHandler(AdventureDef& adventure);
    bool Disabled() const override;
    Symbol ReferenceName() const override { return "adventure_monsters"_sym; }
    std::string PanelName() const override;
    std::string ShortName() const override;
    std::string Description() const override { return {}; }
    SummaryBoxLook BoxLook() const override;
    float GetProgress(bool) const override { return Disabled() ? 0 : 1; }

    void PopulateStatPanel(StatPanel& panel) override;
    void InitStatPanel(StatPanel&, bool) override { } // each layout fills it
    void LayoutStatPanel(StatPanel& panel, std::int32_t width, std::int32_t height) override;

private:
    Ref<AdventureDef> adventure;
    Ref<CollectionMonsterPanel> page; // while it is shown
};

}
