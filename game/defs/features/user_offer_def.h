#pragma once

#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class UserOfferDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::string Name;
    std::string Description;
    bool IsPreviouslyPurchased = false;
    std::vector<ChestTypeDef*> Chests() const;
    std::vector<HeroDef*> Heroes;
    std::vector<PremiumItemDef*> PremiumItems;
    std::vector<std::int32_t> HeroIDs;
    std::vector<std::int32_t> PremiumItemIDs;
    std::vector<std::int32_t> GraphicIDs;
    Ref<ChestLootDetails> Loot;
    std::vector<Symbol> Tags;
    SpecialEventHandler* SaleEvent = nullptr;
    BuffDef* Buff = nullptr;
    std::vector<Ref<ChestPackData>>& GetChestPackData();
};

}
