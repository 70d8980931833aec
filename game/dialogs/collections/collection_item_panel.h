#pragma once

#include "engine/ui/forward.h"
#include "engine/ui/lists/filter_display_item.h"
#include "game/dialogs/collections/collectible_item_box.h"
#include "game/names.h"

namespace game
{

class ListFrame;
class ProgressRings;

// Familiars or skins: how many the player has, and a tile for each that passes the filter.
class CollectionItemPanel : public engine::Drawable
{
public:
    using Finder = Callback<std::vector<Collectible>(const engine::FilterDisplayItem& filter)>;
    CollectionItemPanel(const engine::FilterGroups& groups, const engine::SortKeys& sorts, Finder findShown);
    ProgressRings& Rings() const { return *rings; }
    // The rings of all that isn't sold for money, and of what is.
    void ShowOwned(const DataSummaryHandler& category, Symbol stat);
    void Layout(std::int32_t width, std::int32_t height);

private:
    void Refresh();
    void FillTile(CollectibleItemBox& tile, const Collectible& item) const;

    Finder findShown;
    Ref<ProgressRings> rings;
    Ref<engine::ConsoleScrollWindow<Collectible, CollectibleItemBox>> list;
    Ref<ListFrame> frame;
    Ref<engine::FilterPanel> filter;
    Vector2 tileSize;
};

}
