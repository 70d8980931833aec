#pragma once

#include "base/date.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"

namespace game
{

// A promotion in the shop: for an event, for a hero, or for the rare chest if it names neither.
class PromotionDef : public base::Object
{
public:
    explicit PromotionDef(const Json& record);

    std::int32_t PromotionID = 0;
    std::int32_t EventID = -1;
    std::int32_t HeroID = -1;
    std::int32_t ChestID = -1;
    std::int32_t ChestCount = 1;
    base::Date EndTime;
    std::string Type;
    std::string Text;
    Ref<StackDisplayNotificationDef> NotificationDef; // or none
    ChestLootList PromoLoot;
    bool ForEvent() const { return EventID > 0; }
    bool ForHeroChest() const { return HeroID > 0; }
    bool ForRareChest() const { return !ForEvent() && !ForHeroChest(); }
    bool HasBonusChests() const { return ChestCount > 0; }

private:
    void ReadLoot(const Json& shop);

    std::vector<Ref<LootDef>> items; // what the cards show, with the promotion's gild
};

}
