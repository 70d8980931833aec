/*
 * Declares a row that sells one buff in an adjustable amount, and the display that holds this
 * single row and passes its callbacks on to it.
 */
#pragma once

#include "game/dialogs/shop3/option_row.h"
#include "game/dialogs/shop3/purchase_display.h"

namespace game
{

// Potions for corrupted gems, as many as the player wants.
class BuffOptionRow : public OptionRow
{
public:
    void Init(ShopItemDef& item);
    Callback<void(ChestLootDetails&)> OnItemClicked;
    Callback<void(const ChestLootList&)> OnPurchased;
    void Clear() override;

private:
    void SliderChanged(std::int32_t to) override;
    void PurchaseClicked() override;
    void Buy(BuffDef& wanted, std::int32_t itemID, std::int32_t count);
    void Purchased(const BuffDef& bought, bool success, const ChestLootList& loot);

    // Set together with buff by Init; both are null while the row has nothing to sell.
    ShopItemDef* item = nullptr;
    BuffDef* buff = nullptr;
    // Goes back to 1 when Init fills the row with a priced item, and follows the slider
    // afterwards.
    std::int32_t amount = 1;
};

class BuffItemPurchaseDisplay : public PooledPurchaseDisplay<BuffItemPurchaseDisplay>
{
public:
    BuffItemPurchaseDisplay();
    void Init(ShopDisplayItemDef& shown) override;
    void Layout(float width, float scale) override;
    void Clear() override;
    engine::GamepadElements GetAllGamepadElements() const override;

private:
    Ref<BuffOptionRow> row;
};

}
