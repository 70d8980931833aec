/*
 * Moves a value along a curve, pass by pass. Init stores the start and the total change and
 * registers Update, which advances t, computes the value and hands it to OnUpdate. At the end,
 * Update either rewinds t for Loop or leaves the frame manager, then calls OnFinish. Stop ends a
 * run early.
 */
#include "engine/core/tween.h"

namespace engine
{

template <class N>
N Tween<N>::Whole(N x)
{
    if constexpr (std::is_same_v<N, Quad>)
        return Quad::Truncate(x);
    else
        return std::trunc(x);
}

template <class N>
void Tween<N>::Init(UpdateCallback onUpdate, TweenFunction tweenFunc, N start, N end, float time, bool whole)
{
    if (active)
        Stop();
    OnUpdate = std::move(onUpdate);
    curve = tweenFunc;
    toInt = whole;
    value = b = start;
    c = end - start;
    t = N(0);
    d = N(time);
    instant = time == 0;
    EnterFrameManager::Instance().Add(this, base::Bind<&Tween::Update>(this),
        UseRealTime ? FrameTime::Real : FrameTime::Game, OnUpdate.WorksFor(), OnFinish.WorksFor());
    active = begunAnew = true;
    if constexpr (std::is_same_v<N, float>) { // the other types skip only their first pass, and stay paused
        paused = 0;
        ignoreFirstUpdate = true;
    }
}

template <class N>
void Tween<N>::Stop()
{
    if (!active && !OnFinish && !OnUpdate)
        return OnStop();
    active = false;
    OnFinish = nullptr;
    OnUpdate = nullptr;
    EnterFrameManager::Instance().Remove(this);
    OnStop();
}

template <class N>
void Tween<N>::Update(float timeElapsed)
{
    if (std::exchange(ignoreFirstUpdate, false))
        return;
    if (MaxTime != -1)
        timeElapsed = std::min(timeElapsed, MaxTime);
    if (Paused() || !active)
        return;
    if (PlayCondition && !PlayCondition()) {
        if (PlayCondition.IsReceiverGone())
            Stop(); // otherwise the frame manager would keep it forever
        return;
    }
    t = t + N(timeElapsed * timeScale);
    const bool arrived = t >= d;
    if (arrived)
        t = d;
    // With a time of 0, d is 0 and the easing functions would divide by it; 1 of 1 second gives
    // the end value.
    value = instant ? curve(N(1), b, c, N(1)) : curve(t, b, c, d);
    if (toInt)
        value = Whole(value);
    begunAnew = false;
    OnUpdate(value);
    // OnUpdate may have called Init; `arrived` then belongs to the old run and must not finish the
    // new one.
    if (!arrived || begunAnew)
        return;
    if (Loop) {
        t = N(0);
    } else {
        // Leaving before OnFinish lets that callback call Init without a Stop, and keeps the new
        // registration from being removed.
        active = false;
        EnterFrameManager::Instance().Remove(this);
    }
    OnFinish();
}

template class Tween<float>;
template class Tween<double>;
template class Tween<Quad>;

}
