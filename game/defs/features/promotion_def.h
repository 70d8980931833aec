#pragma once

#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"

namespace game
{

class PromotionDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    explicit PromotionDef(const Json&);
    std::int32_t PromotionID = -1;
    std::int32_t EventID = -1;
    std::int32_t HeroID = -1;
    std::int32_t ChestID = -1;
    Ref<StackDisplayNotificationDef> NotificationDef;
    ChestLootList PromoLoot;
    bool ForEvent() const;
    bool ForHeroChest() const;
    bool ForRareChest() const;
};

}
