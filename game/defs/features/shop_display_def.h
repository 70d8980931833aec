/*
 * Carries a shop display's tags, its display symbol and its details as unparsed JSON.
 */
#pragma once

#include "engine/data/data_def.h"
#include "game/names.h"

namespace game
{

class ShopDisplayDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::vector<Symbol> Tags;
    Symbol Display; // empty: all
    Json Data;
};

}
