/*
 * Shows an icon for where something can be bought, with a tooltip that says the same. The
 * constructor starts with an empty graphic and ties the tooltip to it. Init then sets both
 * together, so they can't disagree.
 */
#include "game/dialogs/collections/collections_buyable_origin_indicator.h"

#include "engine/ui/kit.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr std::int32_t premiumGraphic = 23064, wildOfferGraphic = 22880;

}

CollectionsBuyableOriginIndicator::CollectionsBuyableOriginIndicator() : icon(engine::AddGraphic(*this, "")), tip(*icon)
{
}

void CollectionsBuyableOriginIndicator::Init(BuyableOrigin origin)
{
    // Any origin other than Premium is shown as a wild offer.
    const bool isPremium = origin == BuyableOrigin::Premium;
    icon->LoadFromGraphicID(isPremium ? premiumGraphic : wildOfferGraphic);
    tip.SetText(isPremium ? game::Text("collections_shop_item_premium"_sym, "Premium")
                          : game::Text("collections_shop_item_wild_offer"_sym, "Available in Wild Offers"));
}

}
