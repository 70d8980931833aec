#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/drop_shadow_text.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// The effect and cost of one upgrade, and a button to buy it. The purchase is its owner's.
// Nothing in the game makes one yet.
class HeroInfoUpgradeDetails : public engine::Drawable
{
public:
    HeroInfoUpgradeDetails();
    // The button works once: bind the box again for the next purchase.
    void Init(UpgradeDef& upgrade, Hero& hero, OstvarsGameController& controller, Callback<void(UpgradeDef&)> buy);
    void InitEmpty();
    void InitSimpleMessage(std::string_view message, std::string_view font);
    void Layout(std::int32_t width, std::int32_t height);

    void UpdateDetails(Quad gold); // whenever gold or levels have changed
    void UpdateDescriptionText(); // effects tell of other heroes and abilities
    void ShakeBuyButton(); // to draw the eye to it
    void SendTutorialEvents() const;
    engine::DrawableButton& BuyButton() const { return *buyButton; }
    UpgradeDef* GetUpgradeDef() const { return upgrade; }

private:
    void BuyClicked();
    void ScaleBuyButton(float phase);
    void PlaceBuyButton();

    Ref<engine::Drawable> iconGround;
    Ref<engine::Drawable> panel;
    Ref<engine::Drawable> buyHolder; // round its own middle
    Ref<engine::DrawableButton> buyButton;
    Ref<engine::DropShadowText> buyHeader;
    Ref<engine::DropShadowText> buyPrice;
    Ref<engine::Drawable> coin;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::DropShadowText> title;
    Ref<engine::DropShadowText> description;
    Ref<engine::DropShadowText> cost;
    Ref<engine::DropShadowText> requirement;
    Ref<engine::DropShadowText> effect;
    Ref<engine::DropShadowText> message; // in place of all else
    engine::SimpleTween shake;
    Vector2 size{270, 210};
    Ref<UpgradeDef> upgrade; // or none
    Hero* hero = nullptr;
    OstvarsGameController* controller = nullptr;
    Callback<void(UpgradeDef&)> onBuy;
};

}
