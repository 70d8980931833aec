/*
 * Reads one entry's effects and its two flags from Json. Values that yield no effect definition
 * are left out, so the list may be shorter than the one in the data.
 */
#include "game/rules/byarea/global_effects_info.h"

#include "engine/foundation/safe_read.h"
#include "game/defs/effects/effect_def.h"

namespace game
{

GlobalEffectsInfo::GlobalEffectsInfo(const Json& details)
    : MinAreaChange(details),
      IsUserActionEffect(SafeRead::Bool(details, "is_user_action_effect"_sym)),
      RetargetEachArea(SafeRead::Bool(details, "retarget_each_area"_sym))
{
    for (const Json& effect : details["effects"_sym].Items())
        if (Ref<EffectDef> def = EffectDef::GetEffectDefFromJSONObject(effect))
            Effects.push_back(std::move(def));
}

}
