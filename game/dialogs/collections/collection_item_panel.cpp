/*
 * Shows a set of collectibles as a grid of tiles below progress rings, with a filter panel. Layout
 * works out the tile size and then calls Refresh, which asks the findShown callback for the items
 * that pass the filter and hands them to the list. The filter panel gets the same Refresh as both
 * of its callbacks. The list fills its pooled tiles through FillTile, which reads the tile size
 * that Layout stored.
 */
#include "game/dialogs/collections/collection_item_panel.h"

#include "engine/ui/kit.h"
#include "engine/ui/lists/filter_panel.h"
#include "engine/ui/scroll/console_scroll_window.h"
#include "game/dialogs/collections/list_frame.h"
#include "game/dialogs/collections/progress_rings.h"
#include "game/user/completion/data_summary_handler.h"

namespace game
{

namespace
{

constexpr float leastTileWidth = 210; // at full size
constexpr float tileHeight = 1.2f; // as part of its width
constexpr std::int32_t filterWidth = 300;

}

CollectionItemPanel::CollectionItemPanel(
    const engine::FilterGroups& groups, const engine::SortKeys& sorts, Finder findShown)
    : findShown(std::move(findShown)),
      rings(New<ProgressRings>()),
      list(New<engine::ConsoleScrollWindow<Collectible, CollectibleItemBox>>()),
      frame(New<ListFrame>(*list)),
      filter(New<engine::FilterPanel>(
          groups, sorts, Bind<&CollectionItemPanel::Refresh>(this), Bind<&CollectionItemPanel::Refresh>(this)))
{
    IsGamepadTraversible = true;
    list->LendFromPool(Bind<&CollectionItemPanel::FillTile>(this));
    addChild(rings);
    addChild(frame);
    addChild(filter);
}

void CollectionItemPanel::ShowOwned(const DataSummaryHandler& category, Symbol stat)
{
    // The premium ring is what remains of the full count once the standard part is taken out. Both
    // are needed, so if either is missing the rings stay as they are.
    const CompletionSummaryData* const standard = category.GetProgressStat(stat, false);
    const CompletionSummaryData* const all = category.GetProgressStat(stat, true);
    if (!standard || !all)
        return;
    rings->Show(stat, *standard);
    rings->Show("premium"_sym, all->Without(*standard));
}

void CollectionItemPanel::Refresh()
{
    // The list needs a tile size. Layout sets it and then calls this itself, so nothing is lost by
    // skipping a call without one.
    if (tileSize.x > 0)
        list->SetItems(findShown(*filter), std::int32_t(tileSize.x), std::int32_t(tileSize.y));
}

void CollectionItemPanel::FillTile(CollectibleItemBox& tile, const Collectible& item) const
{
    tile.Init(item);
    tile.Layout(tileSize.x, tileSize.y);
}

void CollectionItemPanel::Layout(std::int32_t width, std::int32_t height)
{
    tileSize.x = frame->Layout(rings->Layout(width, height), leastTileWidth);
    // A tile 210 wide becomes 252 high.
    tileSize.y = std::floor(tileSize.x * tileHeight);
    filter->Layout(filterWidth);
    frame->PlaceAbove(filter);
    Refresh();
}

}
