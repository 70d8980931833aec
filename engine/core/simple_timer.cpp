/*
 * Counts a time down in the passes of EnterFrameManager and calls back when it runs out. Start
 * stores the settings, sends the first notifications through SetTime and registers Update, which
 * then lowers t through SetTime as well. Pausing and stopping take the timer out of the manager;
 * Register puts it back.
 */
#include "engine/core/simple_timer.h"

#include "base/number.h"

namespace engine
{

SimpleTimer::SimpleTimer(float time, SimpleTimerTick callback, Repeat repeat, FrameTime base)
{
    Start(time, std::move(callback), repeat, base);
}

void SimpleTimer::Register()
{
    EnterFrameManager::Instance().Add(
        this, base::Bind<&SimpleTimer::Update>(this), base, OnUpdate.WorksFor(), OnFinish.WorksFor());
}

void SimpleTimer::Start(float time, SimpleTimerTick callback, Repeat newRepeat, FrameTime newBase)
{
    base = newBase;
    repeat = newRepeat;
    OnFinish = std::move(callback);
    // Set before SetTime, which divides by it to get the part for OnUpdate.
    duration = time;
    SetTime(time);
    Register();
    active = true;
    IgnoreFirstUpdate = true;
    pauseCount = 0;
}

void SimpleTimer::Stop()
{
    if (!active)
        return;
    OnStop();
    EnterFrameManager::Instance().Remove(this);
    active = false;
    OnFinish = nullptr;
    OnUpdate = nullptr;
}

void SimpleTimer::Pause()
{
    if (active && pauseCount++ == 0)
        EnterFrameManager::Instance().Remove(this);
}

void SimpleTimer::Resume()
{
    if (pauseCount > 0 && --pauseCount == 0 && active)
        Register();
}

void SimpleTimer::SetTime(double seconds)
{
    t = seconds;
    if (OnUpdate) {
        const double part = duration > 0 ? 1 - t / duration : 1;
        OnUpdate(static_cast<float>(OnUpdateMode == UpdateCallbackMode::TimeLeft ? duration - t : part));
    }
    // Holds while t still rounds up to tSeconds: 3 stands for times above 2 up to 3.
    if (t <= tSeconds && t > tSeconds - 1)
        return;
    const std::int32_t whole = std::max(0, base::ToInt32(std::ceil(t)));
    if (whole != tSeconds) {
        tSeconds = whole;
        if (OnSecondsChanged)
            OnSecondsChanged(whole);
    }
}

void SimpleTimer::Update(float timeElapsed)
{
    if (std::exchange(IgnoreFirstUpdate, false))
        return;
    if (!active || Paused())
        return;
    if (PlayCondition && !PlayCondition()) {
        if (PlayCondition.IsReceiverGone())
            Stop(); // otherwise the frame manager would keep it forever
        return;
    }
    SetTime(t - timeScale * timeElapsed);
    if (t > 0)
        return;
    if (repeat == Repeat::Loop) {
        // Adding keeps the overshoot, so that a loop doesn't drift: with a duration of 1, t = -0.2
        // goes on at 0.8.
        SetTime(t + duration);
    } else {
        SetTime(0);
        active = false;
        EnterFrameManager::Instance().Remove(this);
    }
    OnFinish(); // last, because it may start, stop or reuse the timer
}

}
