/*
 * Reads the scenery of a battle from JSON: the graphics of its layers, the optional nested
 * properties, and the places of its distractions. ReadData passes the nested part to
 * ReadProperties. Lists that are refilled are cleared first, so reading again does not double
 * them.
 */
#include "game/defs/battle/background_def.h"

#include "base/text.h"
#include "game/defs/field_reader.h"
#include "game/visuals/background/background_effect_region.h"

namespace game
{

void BackgroundDef::ReadData(const Json& record)
{
    const FieldReader read(record);
    read("id"_sym, ID);
    read("near_graphic_id"_sym, NearGraphicID);
    read("mid_graphic_id"_sym, MidGraphicID);
    read("far_graphic_id"_sym, FarGraphicID);
    read("fore_graphic_id"_sym, ForeGraphicID);
    read("far_night_graphic_id"_sym, FarNightGraphicID);
    // Without this key ReadProperties does not run at all, so its fields, the regions among them,
    // keep what they had.
    if (record.Has("properties"_sym))
        ReadProperties(SafeRead::DictStrObj(record, "properties"_sym));

    Distractions.clear();
    for (const Json& place : SafeRead::ListObject(record, "distractions"_sym)) {
        const std::int32_t id = SafeRead::Int(place, "distraction_id"_sym, -1), x = SafeRead::Int(place, "x"_sym, -1),
                           y = SafeRead::Int(place, "y"_sym, -1);
        // The key joins the three numbers: distraction 3 at 120, 45 becomes "3_120_45". Two
        // entries with the same number and place therefore share a key. A missing number is read
        // as -1.
        Distractions.push_back({id, x, y, base::Concat(id, "_", x, "_", y)});
    }
}

void BackgroundDef::ReadProperties(const Json& properties)
{
    const FieldReader read(properties);
    read("is_fixed"_sym, IsFixed);
    read("mid_parallax_speed"_sym, MidParallaxSpeed);
    read("far_parallax_speed"_sym, FarParallaxSpeed);
    read("foreground_fixed"_sym, ForegroundFixed);
    read("min_near_parallax_speed"_sym, MinNearParallaxSpeed);
    read("min_mid_parallax_speed"_sym, MinMidParallaxSpeed);
    read("min_far_parallax_speed"_sym, MinFarParallaxSpeed);
    read("area_tags"_sym, Tags);
    read("spawn_area_start"_sym, SpawnAreaStart);
    read("spawn_area_end"_sym, SpawnAreaEnd);
    read("music_id"_sym, MusicID);

    // A missing or unknown word matches no branch and leaves GroundType alone, which is Stone in a
    // new definition.
    const Symbol ground = SafeRead::GetSymbol(properties, "ground_type"_sym);
    if (ground == "dirt"_sym)
        GroundType = GroundTypes::Dirt;
    else if (ground == "stone"_sym)
        GroundType = GroundTypes::Stone;
    else if (ground == "grass"_sym)
        GroundType = GroundTypes::Grass;

    EffectRegions.clear();
    for (const Json& region : SafeRead::ListObject(properties, "regions"_sym))
        EffectRegions.push_back(New<BackgroundEffectRegionDef>(region));
    const Json& darkening = properties["darkening_info"_sym];
    // Positions and amounts are replaced together, and only if the entry is a dictionary;
    // otherwise both lists stay.
    if (darkening.AsDictionary()) {
        DarkeningPositions = SafeRead::ListInt(darkening, "positions"_sym);
        DarkeningAmounts = SafeRead::ListDouble(darkening, "amounts"_sym);
    }
}

}
