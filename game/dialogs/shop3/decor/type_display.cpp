/*
 * Sums up what a shop item contains and shows one icon for each kind of thing that is there in
 * sufficient number. Init fetches the contents, runs each entry of the table kinds over them and
 * borrows a TypeItem for each that reaches its minimum. Layout stacks these items, HoverPercent
 * passes the pointer's progress on to them, and Clear returns them to the list they were lent
 * from.
 */
#include "game/dialogs/shop3/decor/type_display.h"

#include "game/defs/features/promotion_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/premium_item_def.h"
#include "game/defs/items/rarity.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/shop3/decor/type_item.h"
#include "game/user/account/shop_display_item_def.h"
#include "game/user/account/shop_item_def.h"
#include "game/user/features/chest_loot_details.h"

namespace game
{

namespace
{

struct Kind {
    std::string_view graphic;
    std::int32_t least; // fewer aren't shown
    std::int32_t (*count)(const ChestLootDetails&);
};

// Adds up the given fields of one loot entry. A negative amount counts as 0, so 3 and -1 make 3
// and one field can't lower another.
template <auto... Amounts>
std::int32_t Sum(const ChestLootDetails& loot)
{
    return (std::max(0, loot.*Amounts) + ...);
}

std::int32_t Gilded(const ChestLootDetails& loot)
{
    return loot.CardShininess == Shininess::Gold ? loot.AddLootAmount : 0;
}

// Joins two sources: shinies promised by a chest, and loot that is itself marked as shiny.
std::int32_t Shiny(const ChestLootDetails& loot)
{
    return loot.AddChestShinyAmount + (loot.CardShininess == Shininess::Shiny ? loot.AddLootAmount : 0);
}

using Loot = ChestLootDetails;
// The order here is the order of the column from top to bottom. Kinds may overlap: six pieces of
// golden loot count for the golden icon and for the loot icon as well.
constexpr Kind kinds[]{{"ShopIcon_Tags_GoldenEpic", 1, Gilded}, {"ShopIcon_Tags_Shiny", 1, Shiny},
    {"ShopIcon_Tags_Loot", 6, Sum<&Loot::AddLootAmount>}, {"ShopIcon_Tags_Valdruns", 1, Sum<&Loot::AddHeroAmount>},
    {"ShopIcon_Tags_Skins", 1, Sum<&Loot::AddSkinAmount>},
    {"ShopIcon_Tags_Familiars", 1, Sum<&Loot::AddFamiliarAmount>},
    {"ShopIcon_Tags_FamSkins", 1, Sum<&Loot::AddFamiliarSkinAmount>},
    {"ShopIcon_Tags_Chests", 5, Sum<&Loot::AddChestAmount>},
    {"ShopIcon_Tags_Buffs", 1, Sum<&Loot::AddBuffAmount, &Loot::AddTrialsStartCurrencyAmount>},
    {"ShopIcon_Tags_Feats", 1, Sum<&Loot::AddFeatAmount>},
    {"ShopIcon_Tags_TikkorComponents", 1, Sum<&Loot::AddTikkorCraftPieceAmount>},
    {"ShopIcon_Tags_Gems", 1, Sum<&Loot::AddSoftCurrencyAmount>},
    {"ShopIcon_Tags_TimeGate", 1, Sum<&Loot::AddTimeGatePieceAmount>}};

ChestLootList ContentsOf(const ShopItemDef& item)
{
    // Anything but a chest is judged by its first pack alone, and has no contents without one.
    if (item.Type != "chest")
        return item.UserItems.empty() ? ChestLootList() : item.UserItems.front()->Loot;
    const ChestTypeDef* const chest = OstvarsGameDataSet::Instance().GetChestTypeDefByID(item.TypeID);
    const PromotionDef* const promotion = chest ? chest->ActivePromotion() : nullptr;
    // A chest shows just what its active promotion adds; an unknown chest or one without a
    // promotion gives an empty list and thus no icons.
    return promotion ? promotion->PromoLoot : ChestLootList();
}

}

TypeDisplay::TypeDisplay() = default;

void TypeDisplay::Init(const ShopDisplayItemDef& shown)
{
    Clear();
    const ChestLootList contents = ContentsOf(*shown.Item);
    for (const Kind& kind : kinds) {
        std::int32_t count = 0;
        for (const Ref<ChestLootDetails>& loot : contents)
            count += kind.count(*loot);
        // The minimum applies to the sum over all entries: loot of 2 and 3 makes 5 and stays out,
        // one more piece brings the icon in.
        if (count < kind.least)
            continue;
        TypeItem& item = items.Add();
        item.Init(kind.graphic, count);
        addChild(&item);
    }
}

void TypeDisplay::Layout(float itemSize, float scale, float greatestHeight)
{
    float y = 0;
    for (const Ref<TypeItem>& item : items.All()) {
        item->Layout(itemSize, scale);
        item->SetPosition({0, y});
        // An item is hidden unless it fits whole. With size 32, scale 1 and a limit of 100, the
        // items end at 32, 68 and 104, so the third is hidden.
        item->SetVisible(greatestHeight <= 0 || y + itemSize <= greatestHeight);
        y += itemSize + 4 * scale;
    }
}

void TypeDisplay::Clear()
{
    items.Return();
}

void TypeDisplay::HoverPercent(float part)
{
    for (const Ref<TypeItem>& item : items.All())
        item->HoverPercent(part);
}

}
