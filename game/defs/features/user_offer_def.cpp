/*
 * Reads an offer and turns the numbers in its record into definitions of chests, heroes, premium
 * items and a buff. Each read starts the lists anew, so nothing of an earlier record remains in
 * them. The lists of numbers are filled together with the lists of things, so equal positions
 * belong together. Chest packs are made from the premium items only when GetChestPackData is first
 * called.
 */
#include "game/defs/features/user_offer_def.h"

#include "engine/foundation/safe_read.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/premium_item_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/user/account/chest_pack_data.h"
#include "game/user/account/user_data.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/special_event_year_data.h"
#include "game/user/features/user_special_events.h"

namespace game
{

// Things without a definition are left out.
void UserOfferDef::ReadData(const Json& record)
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    Name = SafeRead::GetString(record, "title"_sym);
    Description = SafeRead::GetString(record, "description"_sym);
    IsPreviouslyPurchased = SafeRead::Bool(record, "previous_purchase"_sym);
    SaleEvent = nullptr;
    Buff = nullptr;
    // A buff_id takes precedence: the event isn't looked up then, and SaleEvent stays null even if
    // the buff isn't found.
    if (record.Has("buff_id"_sym))
        Buff = definitions.GetBuffDefByID(SafeRead::Int(record, "buff_id"_sym));
    else if (const std::int32_t event = SafeRead::Int(record, "event_id"_sym); event > 0) {
        SaleEvent = UserData::Instance().SpecialEvents().GetEvent(event);
        // The event may be unknown or have no buff, and Buff then stays null.
        if (SaleEvent && SaleEvent->BuffInfo)
            Buff = definitions.GetBuffDefByID(SaleEvent->BuffInfo->BuffID.value_or(0));
    }

    chests.clear();
    GraphicIDs.clear();
    for (const std::int32_t id : SafeRead::ListInt(record, "chest_ids"_sym))
        if (ChestTypeDef* const chest = definitions.GetChestTypeDefByID(id)) {
            chests.push_back(chest);
            GraphicIDs.push_back(chest->StoreGraphicID);
        }
    Heroes.clear();
    HeroIDs.clear();
    for (const std::int32_t id : SafeRead::ListInt(record, "hero_ids"_sym))
        if (HeroDef* const hero = definitions.GetHeroDefByID(id)) {
            Heroes.push_back(hero);
            // Added only for a hero that was found, which keeps HeroIDs in step with Heroes.
            HeroIDs.push_back(id);
        }
    PremiumItems.clear();
    PremiumItemIDs.clear();
    // The packs were made from the old premium items, so they must go with them.
    packs.clear();
    for (const std::int32_t id : SafeRead::ListInt(record, "premium_pack_ids"_sym))
        if (PremiumItemDef* const item = definitions.GetPremiumItemDefByID(id)) {
            PremiumItems.push_back(item);
            PremiumItemIDs.push_back(id);
        }
    // Without effects Loot becomes null, so it needs a check before use.
    Loot = record.Has("effects"_sym) ? New<ChestLootDetails>(record["effects"_sym], true) : nullptr;
    Tags = SafeRead::ListSymbol(record, "tags"_sym);
}

// Returns the member itself, not a copy, so the next ReadData empties the list under a caller who
// kept the reference. Without premium items it stays empty.
std::vector<Ref<ChestPackData>>& UserOfferDef::GetChestPackData()
{
    if (packs.empty())
        for (PremiumItemDef* item : PremiumItems)
            packs.push_back(New<ChestPackData>(*this, *item));
    return packs;
}

}
