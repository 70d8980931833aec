#pragma once

#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// The interval at which an effect, or one of its keys, is applied anew.
class EffectApplyTimerInfo : public base::Object
{
public:
    static Ref<EffectApplyTimerInfo> ReadFrom(const Json&, EffectDef&); // none when the data ask for no timer

    float GetNextReapplyDuration(Effect&) const; // seconds
    double BuffedTime(Effect&, double seconds) const;
    std::string Describe(Effect&) const;

    float ShortestTime = 60;
    float LongestTime = 60;
    bool RandomTimerStart = false; // the first time is a random part of a whole one
};

}
