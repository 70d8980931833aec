/*
 * Reads a season buff and builds its effect from text at the first request, then hands out the
 * same object. A new record discards that object only if the effect text differs, so reading
 * unchanged data again keeps it.
 */
#include "game/defs/progress/season_buff_def.h"

#include "engine/foundation/safe_read.h"
#include "game/defs/effects/effect_def.h"

namespace game
{

void SeasonBuffDef::ReadData(const Json& record)
{
    ID = SafeRead::Int(record, "id"_sym);
    SeasonID = SafeRead::Int(record, "season_id"_sym);
    BuffID = SafeRead::Int(record, "buff_id"_sym);
    RequiredSeasonLevel = SafeRead::Int(record, "required_season_level"_sym);
    GraphicID = SafeRead::Int(record, "graphic_id"_sym);
    const std::string text = SafeRead::GetString(record, "effects"_sym);
    if (text == EffectString)
        return;
    EffectString = text;
    effect = nullptr;
}

EffectDef* SeasonBuffDef::GetEffectDef() const
{
    // A failed build leaves null, so the next call tries again.
    if (!effect)
        effect = EffectDef::GetEffectDefFromString(EffectString);
    return effect;
}

}
