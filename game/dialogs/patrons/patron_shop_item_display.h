#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

class FloatText;
class PatronPriceButton;

// An offer in a patron's shop, as a row: what it is, how often it can still be bought, or why it can't be.
class PatronShopItemDisplay : public engine::Drawable
{
public:
    static constexpr std::int32_t ItemHeight = 120;

    PatronShopItemDisplay();
    void Init(PatronShopItemDef& item, PatronDef& patron, Callback<void(PatronShopItemDef&)> onPurchase);
    void Layout(std::int32_t width, std::int32_t height); // after Init
    void ShowPlusOne(); // the item was bought
    PatronShopItemDef* ShopItem() const { return shopItem; }
    PatronPriceButton& PurchaseButton() const { return *purchaseButton; }

private:
    void PurchaseClicked() { onPurchase(*shopItem); }

    Ref<engine::Drawable> panel;
    Ref<engine::Drawable> limitedFrame; // of what is sold but a few times
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> limited;
    Ref<engine::Drawable> description;
    Ref<engine::Drawable> reason;
    Ref<engine::Drawable> remaining;
    Ref<PatronPriceButton> purchaseButton;
    Ref<FloatText> plusOne;
    Ref<PatronShopItemDef> shopItem; // the patron gets new ones with each answer
    Callback<void(PatronShopItemDef&)> onPurchase;
};

}
