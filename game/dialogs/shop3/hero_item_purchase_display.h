/*
 * Declares a purchase part that shows a hero's packs as rows under a title and offers those rows
 * to the gamepad.
 */
#pragma once

#include "game/dialogs/shop3/graphics/multi_item_display.h"
#include "game/dialogs/shop3/lent.h"
#include "game/dialogs/shop3/purchase_display.h"

namespace engine
{
class ScalingText;
}

namespace game
{

class PackRow;

// The packs that a hero comes in.
class HeroItemPurchaseDisplay : public PooledPurchaseDisplay<HeroItemPurchaseDisplay>
{
public:
    HeroItemPurchaseDisplay();
    void Init(ShopDisplayItemDef& shown) override;
    void Layout(float width, float scale) override;
    void Clear() override;
    engine::GamepadElements GetAllGamepadElements() const override;

private:
    Ref<engine::ScalingText> title;
    Ref<MultiItemDisplay<PackRow>> list;
    // Lent from Init to Clear; list has them as children meanwhile.
    LentList<PackRow> rows;
};

}
