/*
 * Declares the purchase display for an item with several packs, which keeps one list for good and
 * borrows its rows anew for each item.
 */
#pragma once

#include "game/dialogs/shop3/graphics/multi_item_display.h"
#include "game/dialogs/shop3/lent.h"
#include "game/dialogs/shop3/purchase_display.h"

namespace game
{

class PackRow;

// An item that comes in several packs, the cheapest first.
class MultiPremiumItemPurchaseDisplay : public PooledPurchaseDisplay<MultiPremiumItemPurchaseDisplay>
{
public:
    MultiPremiumItemPurchaseDisplay();
    void Init(ShopDisplayItemDef& shown) override;
    void Layout(float width, float scale) override;
    void Clear() override;
    engine::GamepadElements GetAllGamepadElements() const override;

private:
    Ref<MultiItemDisplay<PackRow>> list;
    // In the order shown, which is also the gamepad's.
    LentList<PackRow> rows;
};

}
