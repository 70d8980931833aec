#pragma once

#include "engine/ui/forward.h"
#include "game/dialogs/shop3/forward.h"
#include "game/dialogs/shop3/graphics/multi_item_display.h"
#include "game/dialogs/shop3/lent.h"
#include "game/dialogs/shop3/purchase_display.h"

namespace engine
{
class DrawableButton;
class ScalingText;
}

namespace game
{

// The contents of a pack, the best first, with its price. A free pack has a button that takes it.
class PackItemPurchaseDisplay : public PooledPurchaseDisplay<PackItemPurchaseDisplay>
{
public:
    PackItemPurchaseDisplay();
    void Init(ShopDisplayItemDef& shown) override;
    void Layout(float width, float scale) override;
    void Clear() override;
    engine::GamepadElements GetAllGamepadElements() const override;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;
    static ChestLootList BestFirst(ChestLootList loot);

private:
    void AddBox(const Ref<ChestLootDetails>& loot);
    float LayoutGrid(float y, float width, float scale); // returns its height

    Ref<engine::ScalingText> title;
    Ref<PackFeaturedValdrunDisplay> featured; // once it was needed
    Ref<engine::ScalingText> contentsTitle;
    Ref<MultiItemDisplay<Box>> grid;
    LentList<Box> boxes;
    Ref<engine::Drawable> gridHolder; // the only entry of scroll
    Ref<engine::ScrollWindow<std::int32_t, engine::Drawable>> scroll;
    Ref<engine::ScalingText> valueText;
    Ref<PriceDisplay> price;
    Ref<engine::DrawableButton> takeButton;
    PremiumItemDef* pack = nullptr;
    std::int32_t columns = 4;
};

}
