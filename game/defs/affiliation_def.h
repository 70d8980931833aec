#pragma once

#include "engine/data/data_def.h"
#include "game/names.h"

namespace game
{

class AffiliationDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    AffiliationDef(std::int32_t id, Symbol tag, std::string_view name);
    Symbol Tag;
    std::string Name; // only its id
};

}
