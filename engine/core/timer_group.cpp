/*
 * Lends timers from a shared pool until they finish or are stopped. AddNew wraps the caller's
 * callback so that a finishing one-shot timer goes through GiveBack first. Clear empties the list
 * and returns the timers itself.
 */
#include "engine/core/timer_group.h"

#include "engine/foundation/object_pool.h"

namespace engine
{

base::Ref<SimpleTimer> TimerGroup::AddNew(float time, SimpleTimerTick callback, Repeat repeat)
{
    base::Ref<SimpleTimer> timer = SharedPool<SimpleTimer>::Instance().GetNextObject();
    // Reset settings of the previous user.
    timer->SetTimeScale(1);
    timer->PlayCondition = nullptr;
    timer->OnUpdate = nullptr;
    timer->OnSecondsChanged = nullptr;
    timer->OnUpdateMode = SimpleTimer::UpdateCallbackMode::TimeLeft;
    activeTimers.push_back(timer);

    // Bound to the timer, which always exists here, unlike other objects.
    SimpleTimer* lent = timer;
    const base::Weak<TimerGroup> group = this;
    base::Object* worksFor = callback.GetReceiver();
    timer->OnStop = base::Bind(lent, [group, lent] { GiveBack(group, lent); });
    timer->Start(time,
        base::Bind(lent,
            [group, lent, repeat, callback = std::move(callback)] {
                if (repeat == Repeat::Once)
                    GiveBack(group, lent);
                callback(); // may reuse this timer
            }),
        repeat);
    // The wrapper is bound to the timer, so the caller's own receiver is named separately.
    timer->OnFinish.WorkFor(worksFor);
    return timer;
}

void TimerGroup::GiveBack(TimerGroup* group, SimpleTimer* timer)
{
    timer->OnFinish = nullptr;
    // Null when the group is gone or when Clear has already emptied the list.
    if (group)
        std::erase(group->activeTimers, timer);
    SharedPool<SimpleTimer>::Instance().ReturnObject(timer);
}

void TimerGroup::Clear()
{
    for (const auto& timer : std::exchange(activeTimers, {})) {
        // Without this, Stop would already give the timer back before GiveBack does so below.
        timer->OnStop = nullptr;
        timer->Stop();
        GiveBack(nullptr, timer);
    }
}

}
