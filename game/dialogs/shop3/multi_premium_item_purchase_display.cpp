/*
 * Offers the packs of one item as a list of rows, cheapest first, with the first one clicked from
 * the start. Init borrows a row per pack from the pool and hands it the callbacks as they are
 * then, so they must be set before. Layout sizes the rows before the list, and Clear gives the
 * rows back.
 */
#include "game/dialogs/shop3/multi_premium_item_purchase_display.h"

#include "engine/foundation/engine_settings.h"
#include "game/defs/items/premium_item_def.h"
#include "game/defs/items/rarity.h"
#include "game/dialogs/shop3/pack_item_purchase_display.h"
#include "game/dialogs/shop3/pack_row.h"
#include "game/user/account/shop_display_item_def.h"
#include "game/user/account/shop_item_def.h"
#include "game/user/features/chest_loot_details.h"

namespace game
{

namespace
{

// For packs without a picture of their own.
std::int32_t GraphicOfBestPart(const PremiumItemDef& pack)
{
    const ChestLootList sorted = PackItemPurchaseDisplay::BestFirst(pack.Loot);
    return sorted.empty() ? 0 : sorted.front()->CardGraphic;
}

}

MultiPremiumItemPurchaseDisplay::MultiPremiumItemPurchaseDisplay() : list(New<MultiItemDisplay<PackRow>>())
{
    addChild(list);
}

void MultiPremiumItemPurchaseDisplay::Init(ShopDisplayItemDef& shown)
{
    Clear();
    const ShopItemDef& item = *shown.Item;
    // The override lists run parallel to UserItems but may be shorter; an entry past their end
    // gets the usual value.
    const auto at = [](const auto& overrides, std::size_t index, auto usual) {
        return index < overrides.size() ? overrides[index] : usual;
    };
    std::vector<std::size_t> cheapestFirst;
    for (std::size_t i = 0; i < item.UserItems.size(); ++i)
        cheapestFirst.push_back(i);
    // Sorts indices, not packs, so that each pack still finds its own title, graphic and rarity.
    // Amounts of 500, 100 and 100 give 1, 2, 0: equal ones keep their order.
    std::ranges::stable_sort(cheapestFirst, {}, [&](std::size_t i) { return item.UserItems[i]->BaseCost.Amount; });
    for (const std::size_t i : cheapestFirst) {
        PackRow& row = rows.Add();
        row.OnPackClicked = OnPackClicked;
        row.OnPurchased = OnPurchased;
        row.SetRowTint(ShopDisplayItemDef::RarityColors(at(item.UserItemRarities, i, Rarity::Common)));
        const std::int32_t graphic = at(item.UserItemGraphics, i, 0);
        row.Init(*item.UserItems[i], at(item.UserItemTitles, i, std::string()),
            graphic > 0 ? graphic : GraphicOfBestPart(*item.UserItems[i]), {});
        row.ClickOnHover = engine::IsConsole();
    }
    list->Init(rows.All());
    if (!rows.All().empty())
        rows.All().front()->Clicked();
}

void MultiPremiumItemPurchaseDisplay::Layout(float width, float scale)
{
    for (const Ref<PackRow>& row : rows.All())
        row->Layout(width, 100 * scale, scale);
    list->LayoutSize(8 * scale, width);
    height = list->Height();
}

void MultiPremiumItemPurchaseDisplay::Clear()
{
    // The list lets go of the rows first, as the pool may lend them to another owner once they are
    // returned.
    list->Clear();
    rows.Return();
}

engine::GamepadElements MultiPremiumItemPurchaseDisplay::GetAllGamepadElements() const
{
    return {rows.All().begin(), rows.All().end()};
}

}
