#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

class BannerHighlight;
class FloatText;
class PatronPriceButton;

// One of the first offers of a patron's shop, as a card. Several can be bought at once.
class PatronShopChestItemDisplay : public engine::Drawable
{
public:
    explicit PatronShopChestItemDisplay(std::int32_t index); // later ones have richer frames
    void Init(PatronShopItemDef& item, PatronDef& patron, Callback<void(PatronShopItemDef&)> onPurchase);
    void Layout(std::int32_t width, std::int32_t height); // after Init
    void ShowPlusOne(); // as many as were bought
    Callback<void(bool isSliding)> SliderSliding;
    PatronShopItemDef* ShopItem() const { return shopItem; }
    PatronPriceButton& PurchaseButton() const { return *purchaseButton; }

private:
    void InitSlider(const PatronDef& patron);
    void AmountChanged(std::int32_t amount);
    void AmountPressed() { SliderSliding(true); }
    void AmountReleased() { SliderSliding(false); }
    void PurchaseClicked();

    Ref<engine::Drawable> panel;
    Ref<engine::Drawable> frame;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::Drawable> banner;
    Ref<BannerHighlight> highlight;
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> description;
    Ref<BorderFlair> stars;
    Ref<engine::Drawable> topStar; // only on the fifth card
    Ref<Slider> amount; // only once more than one can be paid
    Ref<PatronPriceButton> purchaseButton;
    Ref<FloatText> plusText;
    Ref<PatronShopItemDef> shopItem; // the patron gets new ones with each answer
    Callback<void(PatronShopItemDef&)> onPurchase;
    std::int32_t lastAmount = 1; // the amount last bought
};

}
