#pragma once

#include "game/dialogs/shop3/forward.h"
#include "game/dialogs/shop3/purchase_display.h"

namespace engine
{
class DrawableButton;
class ScalingText;
}

namespace game
{

// Buys one thing at once: a hero, a skin, a familiar, or what costs corrupted gems.
class GemItemPurchaseDisplay : public PooledPurchaseDisplay<GemItemPurchaseDisplay>
{
public:
    GemItemPurchaseDisplay();
    void Init(ShopDisplayItemDef& shown) override;
    void Layout(float width, float scale) override;
    void Clear() override;
    engine::IGamepadElement* BuyButton() const override;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void BuyClicked();
    void Bought(std::string_view key, const ChestLootList& loot); // key: of the item that was asked for

    Ref<engine::ScalingText> heading;
    Ref<Box> icon;
    Ref<PriceDisplay> price;
    Ref<engine::ScalingText> missing; // gems
    Ref<engine::DrawableButton> buyButton;
    ShopItemDef* item = nullptr;
};

}
