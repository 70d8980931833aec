#pragma once

#include "engine/data/data_def.h"
#include "game/defs/items/i_chest_card_source.h"
#include "game/names.h"

namespace game
{

enum class TikkorCostType { Gems, Silver, Patron }; // Silver: chests

class TikkorCoreDef : public engine::DataDef, public IChestCardSource
{
public:
    ChestCardDef* GetChestCardDef() const override;
    ChestLootDetails* GetChestLootDetails() const override { return nullptr; }
    base::Object& AsObject() override { return *this; }
    void ReadData(const Json& record) override;
    std::string Name = "Tikkor Core";
    std::string Description;
    std::int32_t GraphicID = 0;
    // Both by row from the top and of the same size: built-in pieces, and the core level from which each is there.
    std::vector<std::vector<std::int32_t>> GridBase;
    std::vector<std::vector<std::int32_t>> GridLevels;
    std::vector<std::int32_t> ExpThresholds; // total experience for each level above 1
    bool ShowInShop = true;
    bool InFlashSales = false;
    bool IsPremium = false;
    TikkorCostType CostType{};
    std::int32_t CostAmount = 0;

private:
    void ReadCost(const Json& cost);

    mutable Ref<ChestCardDef> chestCard;
};

}
