/*
 * Reads a location from its record and later finds the map it belongs to.
 */
#include "game/defs/campaigns/location_def.h"

#include "game/defs/field_reader.h"
#include "game/defs/ostvars_game_data_set.h"

namespace game
{

void LocationDef::ReadData(const Json& record)
{
    const FieldReader read(record);
    read("id"_sym, ID);
    read("name"_sym, Name);
    read("map_location_name"_sym, MapLocationName);
    read("properties"_sym, Properties);
    read("map_id"_sym, MapID);
}

void LocationDef::AllDataLoaded()
{
    // Left until the data is loaded, because the map may be read after this location.
    map = OstvarsGameDataSet::Instance().GetMapDefByID(MapID);
}

}
