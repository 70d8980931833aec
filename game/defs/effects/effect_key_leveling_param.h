/*
 * Bundles what makes one value of an effect string grow with a level: its info, the source of the
 * level and the growth.
 */
#pragma once

#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// A value.
class EffectKeyLevelingParam
{
public:
    Ref<EffectStringLevelingParamInfo> Info;
    // Weak, so this does not keep the source alive.
    Weak<IEffectLevelSource> LevelSource;
    Ref<LevelGrowth> Growth;
    EffectKeyLevelingParam AddInfoFrom(const EffectKeyLevelingParam& other); // what the other has wins
    static EffectKeyLevelingParam GetLevelingParam(
        std::string_view effectString, std::string_view replacementKey, IEffectLevelSource*, LevelGrowth*);
};

}
