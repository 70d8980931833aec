#pragma once

#include "engine/data/data_def.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"

namespace game
{

class CorruptedGemShopItemDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::string Name;
    ChestLootList LootDetails;
    Json ShopData;
};

}
