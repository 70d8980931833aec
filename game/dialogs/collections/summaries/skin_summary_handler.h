/*
 * Declares the collections category "skins", whose page is kept between openings, so a filter set
 * there outlasts the closing of the page.
 */
#pragma once

#include "game/dialogs/collections/collectible_item_box.h"
#include "game/user/completion/data_summary_handler.h"

namespace engine
{
// A declaration is enough here, as the filter is only passed by reference.
class FilterDisplayItem;
}

namespace game
{

class CollectionItemPanel;

// The collection of skins.
class SkinSummaryHandler : public DataSummaryHandler
{
public:
    Symbol ReferenceName() const override { return "skins"_sym; }
    std::string PanelName() const override;
    std::string ShortName() const override;
    std::string Description() const override;
    SummaryBoxLook BoxLook() const override;

    void Refresh() override;
    void PopulateStatPanel(StatPanel& panel) override;
    void InitStatPanel(StatPanel& panel, bool premium) override;
    void LayoutStatPanel(StatPanel& panel, std::int32_t width, std::int32_t height) override;

private:
    // Const: filtering reads the handler and leaves its stats as they are.
    std::vector<Collectible> FindShown(const engine::FilterDisplayItem& filter) const;

    Ref<CollectionItemPanel> page; // from its first opening on; its filter stays
};

}
