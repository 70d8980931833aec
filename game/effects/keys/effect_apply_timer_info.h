#pragma once

#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

class EffectApplyTimerInfo : public base::Object
{
public:
    static Ref<EffectApplyTimerInfo> ReadFrom(const Json&, EffectDef&); // none when the data ask for no timer
    float GetNextReapplyDuration(Effect&) const;
    double BuffedTime(Effect&, double seconds);
    std::string Describe(Effect&);
};

}
