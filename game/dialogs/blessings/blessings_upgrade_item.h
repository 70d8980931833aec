#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// A blessing, its level, and the button that buys the next one. Those of a campaign are rows, global ones cards.
class BlessingsUpgradeItem : public engine::Drawable
{
public:
    static constexpr float RowHeight = 78, CardHeight = 196;
    using PurchaseCallback = Callback<void(ResetUpgradeDef& blessing, engine::DrawableButton& clicked)>;

    BlessingsUpgradeItem(ResetUpgradeDef& blessing, float width, PurchaseCallback onPurchase);
    void Update(bool isTierOpen); // after amounts or levels changed
    void Animate(float elapsed);

private:
    bool IsCard() const;
    void Clicked() { onPurchase(*blessing, *buyButton); }
    void Layout();

    ResetUpgradeDef* blessing;
    float width;
    PurchaseCallback onPurchase;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> total;
    Ref<engine::Drawable> effects;
    Ref<engine::ProgressBar> levels; // of rows
    Ref<engine::DrawableButton> buyButton;
    Ref<engine::Drawable> completedCheck;
};

}
