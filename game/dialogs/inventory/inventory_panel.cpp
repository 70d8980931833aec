/*
 * Shows the player's items on a fixed grid of tiles that are created once and refilled for each
 * page. Init and a depleted tile lead to Refresh, which reads the items anew, while TurnPage keeps
 * the list it has. Both ways end in LoadPage, which calls OnPageChanged after the tiles are
 * filled.
 */
#include "game/dialogs/inventory/inventory_panel.h"

#include "game/user/account/user_data.h"

namespace game
{

InventoryPanel::InventoryPanel(std::int32_t columns, std::int32_t rows)
{
    const std::int32_t step = InventoryItem::BaseWidth() + InventoryItem::ItemSpacing;
    for (std::int32_t place = 0; place < columns * rows; ++place) {
        const auto tile = New<InventoryItem>();
        tile->OnDialogChange = Bind(this, [this] { OnDialogChange(); });
        tile->OnDeplete = Bind<&InventoryPanel::Refresh>(this);
        tile->Layout(InventoryItem::BaseWidth(), InventoryItem::BaseHeight());
        // Tiles run row by row: with 5 columns, place 7 lands in column 2 of row 1, both counted
        // from 0.
        tile->SetPosition({float(place % columns * step), float(place / columns * step)});
        addChild(tile);
        tiles.push_back(tile);
    }
    // The last column and row have no spacing after them.
    size = Vector2{float(columns * step), float(rows * step)}
        - Vector2{InventoryItem::ItemSpacing, InventoryItem::ItemSpacing};
}

void InventoryPanel::Init(OstvarsGameController* of)
{
    controller = of;
    page = 0;
    Refresh();
}

// Used up items disappear, and the others move up.
void InventoryPanel::Refresh()
{
    items = UserData::Instance().GetInventoryItems();
    // If the last page has vanished, the one before it is shown.
    page = std::min(page, PageCount() - 1);
    LoadPage();
}

std::int32_t InventoryPanel::PageCount() const
{
    // Rounds up, so 21 items on 20 tiles need 2 pages. An empty inventory still has one page,
    // which keeps the clamped index at 0 or above. The grid must have at least one tile.
    return std::max(std::int32_t((items.size() + tiles.size() - 1) / tiles.size()), 1);
}

void InventoryPanel::TurnPage(std::int32_t by)
{
    page = std::clamp(page + by, 0, PageCount() - 1);
    LoadPage();
}

void InventoryPanel::LoadPage()
{
    std::size_t next = std::size_t(page) * tiles.size();
    for (const Ref<InventoryItem>& tile : tiles) {
        if (next < items.size())
            tile->Init(controller, items[next]);
        else
            tile->Clear();
        ++next;
    }
    OnPageChanged();
}

InventoryItem* InventoryPanel::GetItemFromData(const InventoryItemData& data) const
{
    // Cleared tiles are passed over before their data is compared.
    const auto found = std::ranges::find_if(
        tiles, [&](const Ref<InventoryItem>& tile) { return tile->CurrData() && *tile->CurrData() == data; });
    return found == tiles.end() ? nullptr : found->Get();
}

}
