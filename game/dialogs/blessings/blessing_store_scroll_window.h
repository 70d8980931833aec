#pragma once

#include "engine/ui/forward.h"
#include "game/dialogs/blessings/blessings_tier_item.h"

namespace game
{

// The blessings of a favor, tier by tier.
class BlessingStoreScrollWindow : public engine::Drawable
{
public:
    explicit BlessingStoreScrollWindow(Vector2 size);
    BlessingsUpgradeItem::PurchaseCallback OnPurchase; // before Init
    void Init(std::span<ResetTierDef* const> tiers); // stays where it was scrolled to
    void UpdateItems(); // after amounts or levels changed
    void Animate(float elapsed);

private:
    using Window = engine::ScrollWindow<BlessingsTierItem*, BlessingsTierItem>;

    Ref<BlessingsTierItem> Lend(BlessingsTierItem* item) { return item; }
    void TakeBack(BlessingsTierItem*) { }

    Vector2 size;
    Ref<Window> window;
    std::vector<Ref<BlessingsTierItem>> items;
    float position = 0; // where it was scrolled to, also while it is empty
};

}
