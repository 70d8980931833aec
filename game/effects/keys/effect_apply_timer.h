#pragma once

#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

class EffectApplyTimer : public base::Object
{
public:
    EffectApplyTimer(Effect&, EffectApplyTimerInfo&);
    void Go();
    void Stop(); // go resumes
    void Clear();
    bool Active() const;
    Callback<void()> OnApplyEffects; // set it before Go
};

}
