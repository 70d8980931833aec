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
    void AllDataLoaded() override;
    std::string Name;
    ChestLootList LootDetails;
    Json ShopData;

private:
    Json::List lootData; // until all that it may name has been read
};

}
