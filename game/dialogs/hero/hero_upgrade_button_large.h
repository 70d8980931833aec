#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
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

// An upgrade as a square button round its own origin. It shines while it can be paid, and only tells of clicks: buying
// is up to its owner. Nothing in the game makes one yet.
class HeroUpgradeButtonLarge : public engine::Drawable
{
public:
    static constexpr std::int32_t FixedSize = 64;

    // The other background is for what was bought.
    explicit HeroUpgradeButtonLarge(OstvarsGameController& controller, std::string_view alternateBackground = {});
    void Init(Hero& hero, UpgradeDef& upgrade);
    void SetPurchaseButtonState(double gold); // whenever gold or levels have changed
    UpgradeDef* GetUpgradeDef() const { return upgrade; }
    Callback<void(UpgradeDef&)> OnClick; // of two quick clicks the first one
    Callback<void(UpgradeDef&)> OnDoubleClick; // each further one within half a second
    void DoubleClicked();

private:
    void Clicked();
    void EndDoubleClick() { nextClickDouble = false; }
    void StartGlow();
    void StopGlow() { glowTween.Stop(); }
    void ShowGlow(float phase);

    Ref<engine::DrawableButton> purchaseButton;
    Ref<engine::DrawableButton> bought;
    Ref<engine::Drawable> glow;
    Ref<engine::UniformScaledGraphic> picture;
    OstvarsGameController& controller;
    Ref<UpgradeDef> upgrade;
    bool nextClickDouble = false;
    engine::SimpleTimer clickTimer;
    engine::SimpleTween glowTween;
};

}
