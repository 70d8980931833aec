#pragma once

#include "engine/data/data_def.h"
#include "game/names.h"

namespace game
{

class MapDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::string Name;
    std::int32_t MapGraphicId = 0;
    std::int32_t BlankMapGraphicId = 0;
    std::int32_t LocationGraphicId = 0;
    std::int32_t MinimapGraphicId = 0;
    std::int32_t TextPlaceholdersGraphicId = 0;
    Set<Symbol> PathsOnMap;
    Json Properties;
};

}
