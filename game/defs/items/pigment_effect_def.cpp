/*
 * Reads a pigment's effect and its display properties, which stay as JSON and are picked out at
 * each call.
 */
#include "game/defs/items/pigment_effect_def.h"

#include "game/defs/effects/effect_def.h"
#include "game/defs/field_reader.h"

namespace game
{

void PigmentEffectDef::ReadData(const Json& record)
{
    const FieldReader read(record);
    read("id"_sym, ID);
    Description = SafeRead::GetString(record, "description"_sym);
    // Emptied first, so that a record without properties doesn't keep those of an earlier read.
    Properties = Json::Dictionary();
    read("properties"_sym, Properties);
    effect = EffectDef::GetEffectDefFromJSONObject(record["effect"_sym]);
}

std::string PigmentEffectDef::IconGraphic() const
{
    return SafeRead::GetString(Properties, "graphic"_sym);
}

std::string PigmentEffectDef::SwipeGraphic() const
{
    return SafeRead::GetString(Properties, "swipe_graphic"_sym);
}

Color PigmentEffectDef::Tint() const
{
    const std::vector<std::int32_t> tint = SafeRead::ListInt(Properties, "tint"_sym);
    // Parts of 255 become fractions: 255, 51, 0 gives 1, 0.2, 0. Fewer than three numbers give
    // white.
    return tint.size() < 3 ? Color::White : Color{tint[0] / 255.f, tint[1] / 255.f, tint[2] / 255.f, 1};
}

}
