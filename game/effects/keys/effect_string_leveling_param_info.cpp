/*
 * Ties a level-dependent number to the one parameter of an effect text that holds a placeholder.
 * TryGetEffectLevelInfo finds that parameter and its definition, GetValueAsParamObject computes
 * the rounded value in the parameter's type, and GetEffectString puts it into the text.
 * EffectKeyLevelingParam bundles this info with the level source and growth that the computation
 * needs.
 */
#include "game/effects/keys/effect_string_leveling_param_info.h"

#include "base/text.h"
#include "game/defs/effects/effect_key_leveling_param.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/keys/i_effect_level_source.h"
#include "game/effects/keys/level_growth.h"

namespace game
{

// Both texts are copied into the object, but the key definition is held by reference and must
// outlive it.
EffectStringLevelingParamInfo::EffectStringLevelingParamInfo(
    std::string_view effectString, std::string_view replacementKey, EffectKeyDef& def, EffectKeyParam param)
    : effectString(effectString),
      replacementKey(replacementKey),
      def(def),
      param(param)
{
}

Ref<EffectStringLevelingParamInfo> EffectStringLevelingParamInfo::TryGetEffectLevelInfo(
    std::string_view effectString, std::string_view replacementKey)
{
    if (effectString.find(replacementKey) == std::string_view::npos)
        return nullptr;
    const std::vector<std::string_view> parts = base::Split(effectString, ",");
    // The first part is the effect key, so parameters count from the second part on. In
    // "some_key,5,$(level_amount)" the placeholder is at place 2 and belongs to parameter 1. Place
    // 0 would be the key itself, and a place past the end means the placeholder is only a piece of
    // a longer part.
    const auto place = std::ranges::find(parts, replacementKey) - parts.begin();
    if (place == 0 || place == std::ssize(parts))
        return nullptr;
    EffectKeyDef& def = OstvarsGameDataSet::Instance().GetEffectKeyDefByKey(Symbol(parts.front()));
    const EffectKeyParam* const param = def.EffectParams().Find(static_cast<std::int32_t>(place) - 1);
    if (!param || param->IsList)
        return nullptr;
    return New<EffectStringLevelingParamInfo>(effectString, replacementKey, def, *param);
}

Json EffectStringLevelingParamInfo::GetValueAsParamObject(
    const IEffectLevelSource* source, const LevelGrowth* growth, ActiveCampaignData* campaign) const
{
    const double value = LevelGrowth::GetRoundedValueAtLevel(growth, source, campaign);
    switch (param.Type) {
    case ParamType::String:
        return base::Concat(value);
    case ParamType::Int:
        return static_cast<std::int32_t>(Quad(value));
    case ParamType::Double:
        return value;
    }
    return value;
}

std::string EffectStringLevelingParamInfo::GetEffectString(
    const IEffectLevelSource* source, const LevelGrowth* growth, ActiveCampaignData* campaign) const
{
    const Json value = GetValueAsParamObject(source, growth, campaign);
    return base::Replace(effectString, replacementKey, value.To<std::string>({}));
}

// Merges field by field: what the other one has set wins, and its empty fields keep the value from
// here.
EffectKeyLevelingParam EffectKeyLevelingParam::AddInfoFrom(const EffectKeyLevelingParam& other)
{
    return {.Info = other.Info ? other.Info : Info,
        .LevelSource = other.LevelSource ? other.LevelSource : LevelSource,
        .Growth = other.Growth ? other.Growth : Growth};
}

EffectKeyLevelingParam EffectKeyLevelingParam::GetLevelingParam(std::string_view effectString,
    std::string_view replacementKey, IEffectLevelSource* levelSource, LevelGrowth* growth)
{
    return {.Info = EffectStringLevelingParamInfo::TryGetEffectLevelInfo(effectString, replacementKey),
        .LevelSource = levelSource,
        .Growth = growth};
}

}
