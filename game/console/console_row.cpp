/*
 * Keeps the selection of a row and lays its tiles out from left to right. Tiles() is asked anew in
 * each call and the selection is remembered as a tile, not as an index, so it holds when the list
 * changes around it.
 */
#include "game/console/console_row.h"

namespace game
{

bool ConsoleRow::ShiftItem(std::int32_t direction)
{
    const std::vector<ConsoleTile*> tiles = Tiles();
    // With nothing selected the search gives the end: of 3 tiles, -1 then selects index 2, and +1
    // selects none.
    const auto next = std::ranges::find(tiles, selected.Get()) - tiles.begin() + direction;
    selected = next >= 0 && next < std::ssize(tiles) ? tiles[std::size_t(next)] : nullptr;
    return selected;
}

void ConsoleRow::Enter(std::int32_t direction)
{
    const std::vector<ConsoleTile*> tiles = Tiles();
    selected = tiles.empty() ? nullptr : direction > 0 ? tiles.front() : tiles.back();
}

bool ConsoleRow::Select(const engine::Drawable& tile)
{
    const std::vector<ConsoleTile*> tiles = Tiles();
    const auto found = std::ranges::find(tiles, &tile);
    if (found == tiles.end())
        return false;
    selected = *found;
    return true;
}

void ConsoleRow::Arrange(bool inUse)
{
    const std::vector<ConsoleTile*> tiles = Tiles();
    float x = 0;
    for (ConsoleTile* const tile : tiles) {
        // Must come first, since TileSize() and SpaceToGrow() depend on the state.
        tile->SetState(tile == selected.Get(), inUse);
        tile->SetX(x + tile->SpaceToGrow());
        const Rect place = tile->ScreenBounds();
        tile->OnPositionUpdated(&place);
        x += tile->TileSize().x + 2 * tile->SpaceToGrow() + gap;
    }
    width = std::max(0.f, x - gap);
    if (selected)
        setChildIndex(selected, std::int32_t(tiles.size()) - 1); // over its neighbours, but under the familiars
}

}
