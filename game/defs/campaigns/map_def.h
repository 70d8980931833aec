/*
 * Holds the name, graphics, paths and free-form properties of one map.
 */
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
    std::int32_t MapGraphicId = 1;
    std::int32_t BlankMapGraphicId = 1;
    std::int32_t LocationGraphicId = 1;
    std::int32_t MinimapGraphicId = 1;
    std::int32_t TextPlaceholdersGraphicId = 1;
    /* Derived from Properties by ReadData; changing Properties later doesn't update it. */
    Set<Symbol> PathsOnMap;
    Json Properties;
};

}
