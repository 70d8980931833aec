#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// Runs the timer that an effect or a key is applied on. Its owner alternates Go and Stop.
class EffectApplyTimer : public base::Object
{
public:
    EffectApplyTimer(Effect&, EffectApplyTimerInfo&);
    void Go(); // the first time it starts, later it resumes
    void Stop();
    void Clear();
    bool Active() const { return timer.Active(); }
    Callback<void()> OnApplyEffects; // set it before Go

private:
    void Start(float seconds);
    void TimerTicked();

    Effect& effect;
    Ref<EffectApplyTimerInfo> info;
    engine::SimpleTimer timer;
    bool started = false;
    bool running = false;
};

}
