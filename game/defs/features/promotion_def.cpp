/*
 * Builds a shop promotion from its record, in one go in the constructor: first the end date and
 * the notification, then the shop's fields, and last the loot to show. Loot, skins and feats are
 * looked up in the data set by id, so those definitions have to be loaded before a promotion is
 * made. Ids that aren't found are left out without a message.
 */
#include "game/defs/features/promotion_def.h"

#include "engine/core/util/utils_time.h"
#include "engine/foundation/safe_read.h"
#include "game/defs/features/stack_display_notification_def.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/items/rarity.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/user/features/chest_loot_details.h"

namespace game
{

namespace
{

// A single id, then those of a list.
std::vector<std::int32_t> ReadIDs(const Json& shop, Symbol single, Symbol several)
{
    // With loot_id 5 and loot_ids 7 and 9 the result is 5, 7, 9; an id that stands in both places
    // appears twice.
    std::vector<std::int32_t> ids = SafeRead::ListInt(shop, several);
    if (shop.Has(single))
        ids.insert(ids.begin(), SafeRead::Int(shop, single));
    return ids;
}

}

PromotionDef::PromotionDef(const Json& record)
{
    PromotionID = SafeRead::Int(record, "promotion_id"_sym);
    // An explicit null means that there is no end, and the largest number of seconds then serves
    // as the date. A missing key is not the same and goes through the date parser.
    const bool endless = record.Has("end_date"_sym) && record["end_date"_sym].IsNothing();
    EndTime = endless ? base::Date::FromSeconds(std::numeric_limits<std::int64_t>::max())
                      : engine::Utils::ServerDateStringToDateTime(SafeRead::GetString(record, "end_date"_sym));
    const Json& properties = record["properties"_sym];
    if (properties.Has("notification"_sym)) {
        // Made only if the record has one, so NotificationDef may be empty.
        NotificationDef = New<StackDisplayNotificationDef>(StackDisplayNotificationType::Event, -1, -1, "");
        NotificationDef->ReadData(properties["notification"_sym]);
    }
    const Json& shop = properties["shop"_sym];
    EventID = SafeRead::Int(shop, "event_purchase"_sym, -1);
    HeroID = SafeRead::Int(shop, "hero_purchase"_sym, -1);
    ChestID = SafeRead::Int(shop, "chest_id"_sym, -1);
    // A missing count means one chest, while an explicit 0 stays 0 and makes HasBonusChests false.
    ChestCount = SafeRead::Int(shop, "count"_sym, 1);
    Type = SafeRead::GetString(shop, "type"_sym, "Unknown");
    Text = SafeRead::GetString(shop, "text"_sym, "Unknown");
    ReadLoot(shop);
}

void PromotionDef::ReadLoot(const Json& shop)
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    // Passes over a missing definition as well as one without details, so PromoLoot gets no null
    // entries.
    const auto show = [this](const IChestCardSource* source) {
        if (ChestLootDetails* const details = source ? source->GetChestLootDetails() : nullptr)
            PromoLoot.push_back(details);
    };
    // Kept within 0 to 2 for the cast, so a level of 5 counts as 2.
    const auto gild = static_cast<Shininess>(std::clamp(SafeRead::Int(shop, "gild_level"_sym), 0, 2));
    for (const std::int32_t id : ReadIDs(shop, "loot_id"_sym, "loot_ids"_sym))
        if (const LootDef* const item = definitions.GetLootDefByID(id)) {
            // Copied because the gild is about to be changed, and the definition in the data set
            // is shared. The copy is kept in items, and the gild is set before the details are
            // asked for.
            items.push_back(item->Copy());
            items.back()->Gild = gild;
            show(items.back());
        }
    // Skins and feats are shown straight from their definitions, as the gild level isn't applied
    // to them.
    for (const std::int32_t id : ReadIDs(shop, "skin_id"_sym, "skin_ids"_sym))
        show(definitions.GetHeroSkinDefByID(id));
    for (const std::int32_t id : ReadIDs(shop, "feat_id"_sym, "feat_ids"_sym))
        show(definitions.GetHeroFeatDefByID(id));
}

}
