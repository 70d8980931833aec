#pragma once

#include "engine/core/simple_timer.h"

namespace engine
{

// Lent timers that go back to the shared pool by themselves when they finish or are stopped.
class TimerGroup : public base::Object
{
public:
    base::Ref<SimpleTimer> AddNew(float time, SimpleTimerTick callback, Repeat repeat = Repeat::Once);
    void Clear(); // stops them all

private:
    void GiveBack(SimpleTimer* timer);

    std::vector<base::Ref<SimpleTimer>> activeTimers;
};

}
