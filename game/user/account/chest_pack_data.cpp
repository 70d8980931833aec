/*
 * Describes a pack of chests for sale, made from one of several sources: JSON, an offer with its
 * item, a plain count and price, another pack, or a premium item with its loot. Each constructor
 * fills what its source knows; fields left out keep what the class or the copied pack gives them.
 */
#include "game/user/account/chest_pack_data.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/defs/features/user_offer_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/premium_item_def.h"
#include "game/game_text.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/special_event_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t offerChestTypeID = 290;

}

// An id of -1 means there is none; a missing chest type counts as a gold chest.
ChestPackData::ChestPackData(const Json& data)
    : ItemID(SafeRead::Int(data, "item_id"_sym, -1)),
      ChestTypeID(SafeRead::Int(data, "chest_type_id"_sym, ChestTypeDef::GOLD_CHEST_ID)),
      EventID(SafeRead::Int(data, "event_id"_sym, -1)),
      RareChestCount(SafeRead::Int(data, "rare_chest_count"_sym)),
      AddActiveBuffID(SafeRead::Int(data, "add_buff_id"_sym, -1)),
      NumShiny(SafeRead::Int(data, "shiny_count"_sym)),
      Cost(SafeRead::Double(data, "cost"_sym)),
      Name(SafeRead::GetString(data, "name"_sym)),
      Description(SafeRead::GetString(data, "description"_sym)),
      Rubies(SafeRead::Bool(data, "rubies"_sym)),
      Tokens(SafeRead::Bool(data, "tokens"_sym))
{
}

ChestPackData::ChestPackData(UserOfferDef& offer, PremiumItemDef& item)
    : ItemID(item.ID),
      ChestTypeID(offerChestTypeID),
      EventID(offer.SaleEvent ? offer.SaleEvent->EventID : -1),
      RareChestCount(item.GetOfferChestCount()),
      NumShiny(item.GetOfferShinyCount()),
      Cost(static_cast<double>(item.ActiveCost().Amount)),
      Name(offer.Name),
      Description(offer.Description),
      OfferDef(&offer)
{
}

// Tokens reads Rubies, so Rubies must stay declared before it in the class: members are
// initialised in that order.
ChestPackData::ChestPackData(const ChestTypeDef& chest, std::int32_t count, double cost)
    : ChestTypeID(chest.ID),
      RareChestCount(count),
      Cost(cost),
      Name(base::Concat(count, " ", Text("chests"_sym, "Chests"))),
      Description(base::Concat(count, " ", chest.Name)),
      Rubies(!chest.IsEventChest() && !chest.IsHeroChest()),
      Tokens(!Rubies)
{
}

// Name, cost and counts stay those of the copied pack; the item and chest are replaced, and the
// link to the offer is cut.
ChestPackData::ChestPackData(const ChestPackData& pack, std::int32_t itemID, const ChestTypeDef& chest)
    : ChestPackData(pack)
{
    ItemID = itemID;
    ChestTypeID = chest.ID;
    Description = base::Concat(pack.RareChestCount, " ", chest.Name);
    OfferDef = nullptr;
}

ChestPackData::ChestPackData(const ChestTypeDef& chest, PremiumItemDef& item)
    : ItemID(item.ID),
      ChestTypeID(chest.ID),
      Cost(static_cast<double>(item.ActiveCost().Amount))
{
    // An entry with chests isn't looked at for a buff. With several such entries the last one
    // wins.
    for (const Ref<ChestLootDetails>& loot : item.Loot)
        if (loot->AddChestAmount >= 1) {
            RareChestCount = loot->AddChestAmount;
            NumShiny = loot->AddChestShinyAmount;
            Name = Description = chest.GetChestLootDetails(RareChestCount).CardName;
        } else if (loot->AddActiveBuffAmount >= 1)
            AddActiveBuffID = loot->AddActiveBuffID;
}

}
