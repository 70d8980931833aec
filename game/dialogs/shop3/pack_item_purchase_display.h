#pragma once

#include "game/dialogs/shop3/forward.h"
#include "game/dialogs/shop3/graphics/multi_item_display.h"
#include "game/dialogs/shop3/purchase_display.h"

namespace engine
{
class ScalingText;
}

namespace game
{

// What a pack holds, the best first, with its price.
class PackItemPurchaseDisplay : public PooledPurchaseDisplay<PackItemPurchaseDisplay>
{
public:
    PackItemPurchaseDisplay();
    void Init(ShopDisplayItemDef& shown) override;
    void Layout(float width, float scale) override;
    void Clear() override;
    engine::GamepadElements GetAllGamepadElements() const override;
    static bool IsBetter(const ChestLootDetails& a, const ChestLootDetails& b);

private:
    Ref<engine::ScalingText> title;
    Ref<MultiItemDisplay<Box>> grid;
    std::vector<Ref<Box>> boxes;
    Ref<engine::ScalingText> valueText;
    Ref<PriceDisplay> price;
};

}
