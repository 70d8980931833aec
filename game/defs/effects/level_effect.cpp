/*
 * Makes an effect from a record and describes it for a given level. Init() creates the effect and
 * finds which of its values is marked "$replace"; GetEffectDescription() then puts the value for
 * the level in its place.
 */
#include "game/defs/effects/level_effect.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/effects/keys/effect_key_params.h"

namespace game
{

LevelEffect::LevelEffect(IEffectSource& source, const Json& record)
    : Source(&source),
      PerLevel(SafeRead::Double(record, "per_level"_sym)),
      BaseValue(SafeRead::Double(record, "base_value"_sym)),
      data(record),
      targetName(SafeRead::GetString(record, "target_name"_sym)),
      overrideDescription(SafeRead::FindString(record, "override_desc"_sym))
{
}

void LevelEffect::Init()
{
    // The text is left empty because the "effect_string" in data wins over it.
    effect = EffectDef::GetEffectDefFromString({}, data);
    if (!effect)
        return;
    const EffectKeyParams& key = *effect->BaseEffectKeyParams;
    const auto parts = base::Split(key.OriginalEffectString, ",");
    const auto place = std::ranges::find(parts, "$replace") - parts.begin();
    if (place == std::ssize(parts))
        return;
    // Part 0 is the key, so places are one less: in "key,$replace" the marker is part 1 and stands
    // for the value at place 0.
    if (const auto* param = key.Def->EffectParams().Find(static_cast<std::int32_t>(place) - 1))
        ReplaceParamName = param->Name;
}

std::string LevelEffect::GetEffectDescription(QuellaneGameInstance& party, std::int32_t level) const
{
    if (!effect) {
        base::Log::Warning("Trying to get description for uninitialized level effect");
        return {};
    }
    // A copy, so the level's value does not end up in the effect's own data.
    Json shown = effect->DescriptionData;
    // Levels below 1 count as 1. With 2.5 per level, level 4 shows 10 and level 0 shows 2.5.
    if (!ReplaceParamName.IsEmpty())
        shown.Set(ReplaceParamName, PerLevel * std::max(1, level));
    return effect->GetCustomEffectDescription(party.Controller(),
        overrideDescription ? Json(*overrideDescription) : effect->Description, shown, const_cast<LevelEffect*>(this),
        {.overrideTargetName = targetName});
}

}
