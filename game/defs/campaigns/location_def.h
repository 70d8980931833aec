#pragma once

#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// A place on a map where adventures are offered.
class LocationDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    void AllDataLoaded() override;
    std::string Name;
    std::string MapLocationName;
    std::int32_t MapID = 0;
    MapDef* GetMapDef() const { return map; } // or none
    Json Properties;

private:
    MapDef* map = nullptr;
};

}
