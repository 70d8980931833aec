#pragma once

#include "game/battle/heroes/forward.h"
#include "game/names.h"
#include "game/user/completion/data_summary_handler.h"

namespace game
{

class CollectionHeroesPanel;
class HeroSummaryHandler;

// The collection of heroes, each with a page of his own.
class HeroBenchSummaryHandler : public DataSummaryHandler
{
public:
    std::vector<HeroSummaryHandler*> Heroes() const; // those that are to be had now
    static Symbol StatOfYear(std::int32_t year); // from 1 on, as long as heroes came

    Symbol ReferenceName() const override { return "heroes"_sym; }
    std::string PanelName() const override;
    std::string ShortName() const override;
    std::string Description() const override;
    SummaryBoxLook BoxLook() const override;

    bool Disabled() const override; // until the tutorial is done
    void Refresh() override;
    void PopulateStatPanel(StatPanel& panel) override;
    void InitStatPanel(StatPanel& panel, bool premium) override;
    void LayoutStatPanel(StatPanel& panel, std::int32_t width, std::int32_t height) override;

private:
    Dictionary<std::int32_t, Ref<HeroSummaryHandler>> heroes; // by id
    Ref<CollectionHeroesPanel> page; // from its first opening on; its filter stays
};

}
