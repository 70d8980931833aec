#pragma once

#include "game/defs/items/rarity.h"
#include "game/user/completion/data_summary_handler.h"

namespace game
{

class CollectionLootPanel;

// The collection of equipment: what the player has found of what his heroes could wear. Legendary items are forged from
// epic ones.
class LootSummaryHandler : public DataSummaryHandler
{
public:
    Symbol ReferenceName() const override { return "loot"_sym; }
    std::string PanelName() const override;
    std::string ShortName() const override;
    std::string Description() const override;
    SummaryBoxLook BoxLook() const override;

    bool Disabled() const override; // until the tutorial is done
    void Refresh() override;
    void PopulateStatPanel(StatPanel& panel) override;
    void InitStatPanel(StatPanel& panel, bool premium) override;
    void LayoutStatPanel(StatPanel& panel, std::int32_t width, std::int32_t height) override;

    static Symbol StatOf(Rarity rarity); // "owned_epic"
    // GetFigure knows what is worn: average_ilevel, highest_ilevel, sum_ilevel, average_rarity, legendary_levels,
    // legendary_max_level, and highest_avg_ilevel_hero (his id; 0 if nobody wears anything).

private:
    Ref<CollectionLootPanel> page; // from its first opening on; its filter stays
};

}
