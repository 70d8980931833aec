#pragma once

#include "engine/core/simple_timer.h"

namespace engine
{

// Timers from a shared pool that return to it when they finish or are stopped. Keep them as Weak, which then becomes
// null. They keep running when the group is destroyed; call Clear to stop them.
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
