/*
 * Fits a scrolling list into a panel and works out how wide its tiles are. Layout has to run
 * first: it sets the head, the row width and the position that the other methods read.
 */
#include "game/dialogs/collections/list_frame.h"

#include "engine/ui/kit.h"
#include "engine/ui/scroll/scroll_window_base.h"
#include "game/dialogs/collections/data_summary_utils.h"

namespace game
{

namespace
{

constexpr float padding = 24, tileGap = 8, headGap = 12; // at full size

}

ListFrame::ListFrame(engine::ScrollWindowBase& list) : panel(engine::AddPanel(*this, "BGStandard")), list(&list)
{
    IsGamepadTraversible = true;
    addChild(&list);
}

float ListFrame::Layout(const Rect& area, float leastTileWidth, float headHeight)
{
    const float scale = DataSummaryUtils::ElementScale(1);
    const float edge = std::floor(padding * scale), gap = std::floor(tileGap * scale);
    SetPosition(area.Position());
    panel->SetWidth(area.width);
    panel->SetHeight(area.height);

    // Measured on the page, hence area.x, while the list below is placed relative to this frame.
    head = {area.x + edge, area.y + edge / 2, area.width - 2 * edge, std::floor(headHeight * scale)};
    const Vector2 room = area.Size() - Vector2{2 * edge, 2 * edge + head.height};
    const float forTiles = room.x - float(list->ScrollBarWidth()); // each with a gap behind it
    // At full size, 780 for tiles and a least width of 250 give 780 / 258, so 3 columns. Each tile
    // is then 260 - 8 = 252 wide and a row 772. A narrow page still gets one column.
    const std::int32_t columns
        = leastTileWidth > 0 ? std::max(std::int32_t(forTiles / ((leastTileWidth + tileGap) * scale)), 1) : 1;
    const float tileWidth = std::floor(forTiles / float(columns)) - gap;
    rowWidth = (tileWidth + gap) * float(columns) - gap;
    list->SetPosition({edge, edge + head.height});
    list->Layout(std::int32_t(room.x), std::int32_t(room.y), columns, {gap, gap});
    return tileWidth;
}

void ListFrame::PlaceInHead(const engine::Arrangement& title) const
{
    title.PlaceIn(head);
}

void ListFrame::PlaceAbove(const engine::Arrangement& head) const
{
    const float gap = std::floor(headGap * DataSummaryUtils::ElementScale(1));
    head.PlaceAt({X() + panel->Width() - head.Size().x, Y() - gap - head.Size().y});
}

}
