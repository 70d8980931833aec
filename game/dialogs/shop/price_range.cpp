/*
 * Works out what a chest pack costs, and shows the span of several prices as lowest, dash and
 * highest. Init picks the two ends and hides the parts that aren't needed; Layout then scales the
 * parts, lines them up and stores the size that Width and Height report.
 */
#include "game/dialogs/shop/price_range.h"

#include "engine/ui/kit.h"
#include "game/defs/cost.h"
#include "game/defs/items/premium_item_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/shop3/decor/price_display.h"
#include "game/user/account/chest_pack_data.h"

namespace game
{

Ref<Cost> PriceOf(const ChestPackData& pack)
{
    const auto price = New<Cost>();
    // Rubies go before tokens if a pack has both set; with neither, the price is money.
    price->Type = pack.Rubies ? CostType::Gems : pack.Tokens ? CostType::EventCurrency : CostType::Fiat;
    price->Amount = pack.Cost;
    price->DefID = pack.EventID;
    if (const PremiumItemDef* const item = OstvarsGameDataSet::Instance().GetPremiumItemDefByID(pack.ItemID))
        price->OverrideAmountString = item->DisplayCost();
    return price;
}

PriceRange::PriceRange()
    : lowest(New<PriceDisplay>()),
      dash(engine::AddLabel(*this, "-", "Verdana20")),
      highest(New<PriceDisplay>())
{
    addChild(lowest);
    addChild(highest);
}

void PriceRange::Init(std::span<const Ref<Cost>> prices)
{
    // The pair compares its first half first, and false sorts before true: 500 gems rank below 5
    // of money. For an empty list both iterators are the end, so low == high, and neither is
    // dereferenced below.
    const auto [low, high] = std::ranges::minmax_element(
        prices, {}, [](const Ref<Cost>& price) { return std::pair(price->Type == CostType::Fiat, price->Amount); });
    lowest->SetVisible(!prices.empty());
    highest->SetVisible(low != high);
    dash->SetVisible(low != high);
    if (!prices.empty())
        lowest->Init(*low, nullptr, false);
    if (low != high)
        highest->Init(*high, nullptr, false);
}

void PriceRange::Layout(float scale)
{
    lowest->Layout(scale);
    highest->Layout(scale);
    dash->SetScale(scale);
    size = engine::Row(5 * scale, {lowest, dash, highest}).PlaceAt({});
}

}
