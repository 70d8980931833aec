#include "engine/core/timer_group.h"

#include "engine/foundation/object_pool.h"

namespace engine
{

base::Ref<SimpleTimer> TimerGroup::AddNew(float time, SimpleTimerTick callback, Repeat repeat)
{
    base::Ref<SimpleTimer> timer = SharedPool<SimpleTimer>::Instance().GetNextObject();
    // Whoever had it before may have set these.
    timer->SetTimeScale(1);
    timer->PlayCondition = nullptr;
    timer->OnUpdate = nullptr;
    timer->OnSecondsChanged = nullptr;
    timer->OnUpdateMode = SimpleTimer::UpdateCallbackMode::TimeLeft;
    activeTimers.push_back(timer);
    SimpleTimer* lent = timer;
    base::Object* receiver = callback.GetReceiver();
    timer->OnStop = base::Bind(this, [this, lent] { GiveBack(lent); });
    timer->Start(time,
        base::Bind(this,
            [this, lent, repeat, callback = std::move(callback), worksFor = receiver ? receiver->Hold() : nullptr] {
                if (repeat == Repeat::Once)
                    GiveBack(lent);
                callback(); // may be lent the very timer
            }),
        repeat);
    return timer;
}

void TimerGroup::GiveBack(SimpleTimer* timer)
{
    timer->OnFinish = nullptr;
    std::erase(activeTimers, timer);
    SharedPool<SimpleTimer>::Instance().ReturnObject(timer);
}

void TimerGroup::Clear()
{
    for (const auto& timer : std::exchange(activeTimers, {})) {
        timer->OnStop = nullptr;
        timer->Stop();
        SharedPool<SimpleTimer>::Instance().ReturnObject(timer);
    }
}

}
