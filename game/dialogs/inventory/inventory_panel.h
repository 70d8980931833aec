#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/dialogs/inventory/inventory_item.h"
#include "game/names.h"

namespace game
{

// The player's possessions, in pages of tiles.
class InventoryPanel : public engine::Drawable
{
public:
    InventoryPanel(std::int32_t columns, std::int32_t rows);
    Callback<void()> OnPageChanged; // also when the number of pages did
    Callback<void()> OnDialogChange; // a tile opened another dialog

    void Init(OstvarsGameController* controller); // begins with the first page
    void TurnPage(std::int32_t by); // stays within the pages
    std::int32_t ActivePage() const { return page + 1; }
    std::int32_t PageCount() const;
    InventoryItem* GetItemFromData(const InventoryItemData& data) const; // on the shown page
    const std::vector<Ref<InventoryItem>>& Tiles() const { return tiles; }
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }

private:
    void Refresh();
    void LoadPage();

    OstvarsGameController* controller = nullptr;
    std::vector<InventoryItemData> items;
    std::vector<Ref<InventoryItem>> tiles;
    std::int32_t page = 0;
    Vector2 size;
};

}
