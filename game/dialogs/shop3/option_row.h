#pragma once

#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/dialogs/shop3/box.h"
#include "game/dialogs/shop3/forward.h"

namespace engine
{
class DrawableButton;
}

namespace game
{

// A way to get an item: its picture, its name with what it holds or how many are wanted, and the price above the
// button that buys it. The chosen row is the clicked one.
class OptionRow : public Box
{
public:
    OptionRow();
    void SetRowTint(const Color& to);
    void Layout(float width, float height, float scale) override; // grows if its contents need it
    void Clear() override;
    engine::DrawableButton& PurchaseButton() const { return *purchaseButton; }

    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

protected:
    void ShowGraphic(std::int32_t id); // otherwise its texts begin at the left edge
    void ShowText(std::string_view name, std::string_view font = "Zhavarr18");
    void ShowContents(std::string_view list);
    void ShowBanner(std::string_view text);
    void ShowBuyButton(const Cost& cost); // with what is missing if the player can't pay
    void ShowTakeButton(const PremiumItemDef& pack); // if it costs nothing
    // The price follows the amount.
    Slider& ShowSlider();
    void HideSlider();
    bool HasSlider() const;
    virtual void SliderChanged(std::int32_t) { }
    virtual void PurchaseClicked() { }

    Ref<PriceDisplay> price;
    Ref<engine::ScalingText> name;
    float rowScale = 1;

private:
    void PlacePrice();

    Ref<engine::Drawable> fade;
    Ref<engine::UniformScaledGraphic> graphic;
    bool hasGraphic = false;
    Ref<engine::ScalingText> contents;
    Ref<BannerDisplay> banner;
    Ref<engine::DrawableButton> purchaseButton;
    Ref<Slider> slider; // once it was needed
};

}
