#pragma once

#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

class EffectStringLevelingParamInfo : public base::Object
{
public:
    // None when the placeholder is no whole parameter.
    static Ref<EffectStringLevelingParamInfo> TryGetEffectLevelInfo(
        std::string_view effectString, std::string_view replacementKey);
    std::string BaseEffectString() const;
    std::string ReplacementKey() const;
    EffectKeyDef& Def() const;
    const EffectKeyParam& Param() const;
    Json GetValueAsParamObject(const IEffectLevelSource*, const LevelGrowth*, ActiveCampaignData*) const;
    std::string GetEffectString(const IEffectLevelSource*, const LevelGrowth*, ActiveCampaignData*) const;
};

}
