#pragma once

#include "engine/data/data_def.h"
#include "game/defs/items/i_chest_card_source.h"
#include "game/names.h"

namespace game
{

enum class TikkorCostType { Gems, Silver, Patron };

class TikkorCoreDef : public engine::DataDef, public IChestCardSource
{
public:
    ChestCardDef* GetChestCardDef() const override;
    void ReadData(const Json& record) override;
    std::string Name;
    std::string Description;
    std::int32_t GraphicID = 0;
    std::vector<std::vector<std::int32_t>> GridBase;
    std::vector<std::vector<std::int32_t>> GridLevels; // by row from the top; piece ids, levels
    std::vector<std::int32_t> ExpThresholds;
    bool ShowInShop = false;
    bool InFlashSales = false;
    bool IsPremium = false;
    TikkorCostType CostType{};
    std::int32_t CostAmount = 0; // no loot details
};

}
