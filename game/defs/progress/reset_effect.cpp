/*
 * Builds one effect of a blessing in two stages. The constructor splits the JSON into display
 * settings, kept in fields, and the remaining effect data; Init later makes the EffectDef from
 * that data and writes Description. Init uses the controller of the active game instance, so it
 * needs one to exist. Until it has run, GetEffectDef returns null and Description is empty.
 */
#include "game/defs/progress/reset_effect.h"

#include "base/text.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/defs/field_reader.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/game_text.h"

namespace game
{

ResetEffect::ResetEffect(const Json& data, ResetUpgradeDef& parent) : ParentUpgrade(&parent)
{
    const FieldReader read(data);
    read("per_level"_sym, PerLevel);
    read("value_prefix"_sym, ValuePrefix);
    read("value_suffix"_sym, ValueSuffix);
    targetName = data.Has("target_name"_sym) ? SafeRead::GetString(data, "target_name"_sym)
                                             : Text("target_all_valdruns"_sym, "all Valdruns");
    descriptionOverride = SafeRead::FindString(data, "override_desc"_sym);
    // The dictionary pointer is followed unchecked, so data must be a dictionary; ResetUpgradeDef
    // tests this before it constructs an effect. Removing keys from a copy leaves the caller's
    // record whole.
    Json::Dictionary own = *data.AsDictionary();
    for (const std::string_view key : {"per_level", "value_prefix", "value_suffix", "target_name", "override_desc"})
        own.Remove(key);
    effectData = Json(std::move(own));
}

void ResetEffect::Init()
{
    effect = EffectDef::GetEffectDefFromJSONObject(effectData);
    if (!effect)
        return;
    // "hero_dps_multiplier_mult,$replace": the first value grows.
    const EffectKeyParams& key = *effect->BaseEffectKeyParams;
    const auto parts = base::Split(key.OriginalEffectString, ",");
    // In "hero_dps_multiplier_mult,$replace" the marker is part 1. Part 0 is the effect's name and
    // not a parameter, so the parameter index is 1 - 1 = 0.
    const auto place = std::ranges::find(parts, "$replace") - parts.begin();
    const EffectKeyParam* const param = key.Def->EffectParams().Find(static_cast<std::int32_t>(place) - 1);
    Json values = effect->DescriptionData;
    // Without a marker, place equals the number of parts. For "a,b" that is 2, and index 1 could
    // still find a parameter, so the bound has to be checked as well.
    if (param && place < std::ssize(parts)) {
        ReplaceParamName = param->Name;
        // The description shows the gain of a single level, whatever number of levels is bought.
        values.Set(ReplaceParamName, PerLevel);
    }
    Description = effect->GetCustomEffectDescription(Game::Instance().ActiveValdrunsInstance()->Controller(),
        descriptionOverride ? Json(*descriptionOverride) : effect->Description, values, this,
        {.overrideTargetName = targetName});
}

}
