#pragma once

#include "engine/core/i_gamepad_element.h"
#include "engine/core/simple_tween.h"
#include "engine/display/node/display_tree.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"
#include "game/widgets/countdown_text.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// A skin that a hero may wear. A locked one tells its price, and a click leads to where it can be had.
class HeroSkinSelectorItem : public engine::Drawable, public engine::IGamepadElement
{
public:
    static Vector2 FixedSize(); // grows with the screen

    HeroSkinSelectorItem();
    base::Object& AsObject() override { return *this; }
    void Init(HeroSkinDef& skin, bool isCurrent);
    void Refresh(); // after it was unlocked
    float Width() const override { return FixedSize().x; }
    float Height() const override { return FixedSize().y; }
    HeroSkinDef* Def() const { return skin; }
    bool IsCurrentSkin() const { return isCurrent; }
    Callback<void(HeroSkinDef&)> OnSkinSelected;
    Callback<void(bool instant)> HideDialog; // before another one opens on consoles

    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    const engine::Drawable* RingedPart() const override { return clickRegion; } // hats and lamps reach further

private:
    void ShowSkin();
    void GraphicReady();
    void ShowAvailability();
    void ShowPack(PremiumItemDef* pack);
    void ShowPrice(std::string_view text, std::string_view currencyIcon = {});
    void ShowTime(const engine::SimpleTimeRemaining& left, std::string_view pattern,
        Callback<std::string(std::int32_t seconds)> format);
    void ShowPatronItem(PatronDef& patron);
    void OfferEnded();
    void Layout();

    void Clicked();
    void GoTo(Symbol key, std::string_view english, Callback<void()> open);
    void OpenPatronItem(PatronShopItemDef& item);
    void Light() { LightTo(true); }
    void Dim() { LightTo(false); }
    void LightTo(bool lit);

    Ref<engine::Drawable> currentBorder;
    Ref<engine::Drawable> currentLight;
    Ref<engine::Drawable> light; // below the pointer
    Ref<engine::Drawable> preview;
    Ref<engine::Drawable> randomMark;
    Ref<engine::Drawable> nameBox;
    Ref<engine::Drawable> name;
    Ref<engine::UniformScaledGraphic> currency;
    Ref<engine::Drawable> price;
    Ref<engine::Drawable> strike; // through the price before a sale
    Ref<engine::Drawable> salePrice;
    Ref<engine::Drawable> timeLeft;
    CountdownText countdown;
    Ref<engine::Drawable> clickRegion;
    engine::SimpleTween fade;
    Ref<HeroSkinDef> skin;
    bool isCurrent = false;
    Callback<void()> openLocked; // or nothing
};

}
