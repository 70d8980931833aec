/*
 * Declares a skin for one familiar, named by FamiliarID, as a data definition that can also supply
 * a loot card.
 */
#pragma once

#include "engine/data/data_def.h"
#include "game/defs/cost.h"
#include "game/defs/forward.h"
#include "game/defs/items/i_chest_card_source.h"
#include "game/defs/not_copied.h"
#include "game/names.h"

namespace game
{

class FamiliarSkinDef : public engine::DataDef, public IChestCardSource
{
public:
    void ReadData(const Json& record) override;
    void AllDataLoaded() override;
    Ref<FamiliarSkinDef> Copy() const;
    void MakeDefault(const FamiliarDef&); // no skin

    std::string Name;
    std::string Description;
    std::int32_t FamiliarID = 0;
    std::int32_t GraphicID = 0;
    // A value below 1, such as the initial 0, means there is no large graphic, and the usual one
    // is used.
    std::int32_t XLGraphicID() const { return graphicXL >= 1 ? graphicXL : GraphicID; }
    Cost& GetCost() const { return *cost; }
    Json Properties;
    Json ShopData;
    ChestCardDef* GetChestCardDef() const override;
    ChestLootDetails* GetChestLootDetails() const override;

private:
    std::int32_t graphicXL = 0;
    Ref<Cost> cost = New<Cost>();
    // Filled by the const getters at the first call, hence mutable; AllDataLoaded updates them
    // after a new read.
    mutable NotCopied<Ref<ChestCardDef>> chestCard;
    mutable NotCopied<Ref<ChestLootDetails>> chestLoot;
};

}
