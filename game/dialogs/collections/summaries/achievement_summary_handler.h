#pragma once

#include "game/user/completion/data_summary_handler.h"

namespace game
{

class CollectionAchievementPanel;

// The collection of achievements.
class AchievementSummaryHandler : public DataSummaryHandler
{
public:
    Symbol ReferenceName() const override { return "achievement"_sym; }
    std::string PanelName() const override;
    std::string ShortName() const override;
    std::string Description() const override;
    SummaryBoxLook BoxLook() const override;

    void Refresh() override;
    void PopulateStatPanel(StatPanel& panel) override;
    void InitStatPanel(StatPanel&, bool) override { } // each layout fills it
    void LayoutStatPanel(StatPanel& panel, std::int32_t width, std::int32_t height) override;

private:
    Ref<CollectionAchievementPanel> page; // from its first opening on; its categories stay open
};

}
