#pragma once

#include "engine/core/simple_timer.h"

namespace engine
{

// Lent timers that go back to the shared pool by themselves when they finish or are stopped: keep one as a Weak, which
// then reads null. They run on when the group is gone; whoever wants them to end calls Clear.
class TimerGroup : public base::Object
{
public:
    base::Ref<SimpleTimer> AddNew(float time, SimpleTimerTick callback, Repeat repeat = Repeat::Once);
    void Clear(); // stops them all

private:
    static void GiveBack(TimerGroup* group, SimpleTimer* timer);

    std::vector<base::Ref<SimpleTimer>> activeTimers;
};

}
