/*
 * Fills a map from its record, leaving the paths to be taken from its properties.
 */
#include "game/defs/campaigns/map_def.h"

#include "game/defs/field_reader.h"

namespace game
{

void MapDef::ReadData(const Json& record)
{
    const FieldReader read(record);
    read("id"_sym, ID);
    read("name"_sym, Name);
    read("map_graphic_id"_sym, MapGraphicId);
    read("blank_map_graphic_id"_sym, BlankMapGraphicId);
    read("location_graphic_id"_sym, LocationGraphicId);
    read("minimap_graphic_id"_sym, MinimapGraphicId);
    read("text_placeholders_graphic_id"_sym, TextPlaceholdersGraphicId);
    read("properties"_sym, Properties);
    // Must come after Properties has been read, as the paths are an entry in it.
    PathsOnMap = SafeRead::SymbolSet(Properties, "paths"_sym);
}

}
