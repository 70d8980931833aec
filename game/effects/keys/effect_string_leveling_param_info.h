#pragma once

#include "game/battle/forward.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// Which parameter of an effect's text grows with a level: the one that is a placeholder, "$(level_amount)".
class EffectStringLevelingParamInfo : public base::Object
{
public:
    EffectStringLevelingParamInfo(
        std::string_view effectString, std::string_view replacementKey, EffectKeyDef&, EffectKeyParam);
    // None when the placeholder is no whole parameter.
    static Ref<EffectStringLevelingParamInfo> TryGetEffectLevelInfo(
        std::string_view effectString, std::string_view replacementKey);
    const std::string& BaseEffectString() const { return effectString; }
    const std::string& ReplacementKey() const { return replacementKey; }
    EffectKeyDef& Def() const { return def; }
    const EffectKeyParam& Param() const { return param; }
    Json GetValueAsParamObject(const IEffectLevelSource*, const LevelGrowth*, ActiveCampaignData*) const;
    std::string GetEffectString(const IEffectLevelSource*, const LevelGrowth*, ActiveCampaignData*) const;

private:
    const std::string effectString;
    const std::string replacementKey;
    EffectKeyDef& def;
    const EffectKeyParam param;
};

}
