#pragma once

#include "game/defs/forward.h"
#include "game/user/completion/data_summary_handler.h"

namespace game
{

class CollectionFeatPanel;

// The collection of feats. One that comes from several sources counts for each.
class FeatSummaryHandler : public DataSummaryHandler
{
public:
    Symbol ReferenceName() const override { return "feats"_sym; }
    std::string PanelName() const override;
    std::string ShortName() const override;
    std::string Description() const override;
    SummaryBoxLook BoxLook() const override;

    void Refresh() override;
    void PopulateStatPanel(StatPanel& panel) override;
    void InitStatPanel(StatPanel& panel, bool premium) override;
    void LayoutStatPanel(StatPanel& panel, std::int32_t width, std::int32_t height) override;

    // Whether it can be had from "source_gems", "source_chests", "source_patrons" or "source_other".
    static bool IsFrom(const HeroFeatDef& feat, Symbol source);

private:
    Ref<CollectionFeatPanel> page; // from its first opening on; its filter stays
};

}
