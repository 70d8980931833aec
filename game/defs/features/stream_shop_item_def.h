/*
 * Holds a shop item with its cost and a pointer to its week, whose list of purchases decides
 * whether it counts as purchased.
 */
#pragma once

#include "engine/data/data_def.h"
#include "game/defs/cost.h"
#include "game/names.h"

namespace game
{

class StreamShopItemDef : public engine::DataDef
{
public:
    StreamShopItemDef();

    void ReadData(const Json& record) override;
    /* Set by the week before it reads the item. */
    StreamWeekDef* Week = nullptr;
    std::string Name;
    std::string Description;
    std::int32_t GraphicID = 0;
    std::vector<std::int32_t> AdditionalGraphicIDs;
    Cost& GetCost() { return *cost; }
    bool Purchased() const;

private:
    Ref<Cost> cost;
};

}
