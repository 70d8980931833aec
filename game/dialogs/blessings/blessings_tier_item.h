#pragma once

#include "game/dialogs/blessings/blessings_upgrade_item.h"

namespace game
{

// The blessings that open together: rows on the left, cards of global ones on the right.
class BlessingsTierItem : public engine::Drawable
{
public:
    BlessingsTierItem(ResetTierDef& tier, float width, const BlessingsUpgradeItem::PurchaseCallback& onPurchase);
    void Update(); // after amounts or levels changed
    void Animate(float elapsed);
    float FullHeight() const { return height; }

private:
    ResetTierDef* tier;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> requirement;
    std::vector<Ref<BlessingsUpgradeItem>> items;
    float height = 0;
};

}
