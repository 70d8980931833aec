#pragma once

#include "engine/data/data_def.h"
#include "game/names.h"

namespace game
{

// A group that heroes belong to by a tag.
class AffiliationDef : public engine::DataDef
{
public:
    AffiliationDef() = default;
    AffiliationDef(std::int32_t id, Symbol tag, std::string_view name);
    void ReadData(const Json& record) override;

    Symbol Tag;
    std::string Name;
};

}
