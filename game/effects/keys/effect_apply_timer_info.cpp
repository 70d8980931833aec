/*
 * Reads from the data how often an effect is applied, as one fixed time or a range, and works out
 * each interval from it. A time is drawn from the range first and then changed by the effect's
 * timer bonuses, if it has any.
 */
#include "game/effects/keys/effect_apply_timer_info.h"

#include "base/text.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/effects/core/effect.h"

namespace game
{

Ref<EffectApplyTimerInfo> EffectApplyTimerInfo::ReadFrom(const Json& data, EffectDef&)
{
    // The range counts only if the switch and both ends are there; it then wins over "on_timer".
    const bool random = SafeRead::Bool(data, "on_random_timer"_sym) && data.Has("random_timer_min"_sym)
        && data.Has("random_timer_max"_sym);
    const bool fixed = data.Has("on_timer"_sym);
    if (!random && !fixed)
        return nullptr;
    const Ref<EffectApplyTimerInfo> info = New<EffectApplyTimerInfo>();
    info->ShortestTime = SafeRead::Float(data, random ? "random_timer_min"_sym : "on_timer"_sym);
    info->LongestTime = SafeRead::Float(data, random ? "random_timer_max"_sym : "on_timer"_sym);
    info->RandomTimerStart = fixed && SafeRead::Bool(data, "random_timer_start"_sym);
    return info;
}

float EffectApplyTimerInfo::GetNextReapplyDuration(Effect& effect) const
{
    return static_cast<float>(BuffedTime(effect, engine::Utils::RandomFloatInRange(ShortestTime, LongestTime)));
}

double EffectApplyTimerInfo::BuffedTime(Effect& effect, double seconds) const
{
    const EffectKeyCollection* const bonuses = effect.EffectBonuses();
    return bonuses ? static_cast<double>(bonuses->GetEffectChainValue(
                         "formation_ability_timer_mod"_sym, seconds, {.Controller = effect.Controller()}))
                   : seconds;
}

std::string EffectApplyTimerInfo::Describe(Effect& effect) const
{
    const double shortest = BuffedTime(effect, ShortestTime);
    if (ShortestTime != LongestTime)
        return base::Concat(shortest, " to ", BuffedTime(effect, LongestTime), " Seconds");
    // A single time is rounded up: 7.2 gives "8 Seconds", while 0.4 gives 1 and so "Second"
    // without a number. A range is shown unrounded.
    const double seconds = std::ceil(shortest);
    return seconds == 1 ? "Second" : base::Concat(seconds, " Seconds");
}

}
