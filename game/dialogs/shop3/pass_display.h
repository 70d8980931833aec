#pragma once

#include "game/defs/items/chest_loot_list.h"
#include "game/dialogs/shop3/box.h"
#include "game/dialogs/shop3/forward.h"

namespace engine
{
class DrawableButton;
}

namespace game
{

// The price and benefits of this season's pass.
class PassDisplay : public Box
{
public:
    PassDisplay();
    void Init(PremiumItemDef& pass);
    Callback<void(const ChestLootList&)> OnPurchased;
    void LayoutWidth(float width, float scale); // as high as it needs
    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

protected:
    void SetTexts(std::string_view title, std::string_view description, const Color& color);
    virtual float LayoutAbove(float, float) { return 0; } // parts above and below; both return their heights
    virtual float LayoutBelow(float, float, float) { return 0; } // from this height on
    Box& Picture() const { return *picture; }

private:
    void TakeClicked();

    Ref<engine::Drawable> fade;
    Ref<Box> picture;
    Ref<engine::ScalingText> title;
    Ref<engine::ScalingText> description;
    Ref<PriceDisplay> price;
    Ref<engine::DrawableButton> takeButton;
    PremiumItemDef* pass = nullptr;
};

}
