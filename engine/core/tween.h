#pragma once

#include "engine/core/kept_callback.h"
#include "engine/foundation/quad.h"

namespace engine
{

// Changes a value along a curve and reports it in every pass. Base of SimpleTween (float), SimpleTweenDouble and
// SimpleTweenQuad. While it runs, the frame manager keeps it and the receivers of OnUpdate and OnFinish alive. Time
// counts from the pass after Init. It can't be copied or moved.
template <class N>
class Tween : public base::Object
{
public:
    // Value after t of d seconds, starting at b with a total change of c.
    using TweenFunction = N (*)(N t, N b, N c, N d);
    using UpdateCallback = base::Callback<void(N)>;

    Tween() = default;
    Tween(const Tween&) = delete;
    Tween& operator=(const Tween&) = delete;
    Tween(UpdateCallback onUpdate, TweenFunction tweenFunc, N start, N end, float time, bool toInt = false)
    {
        Init(std::move(onUpdate), tweenFunc, start, end, time, toInt);
    }

    // Starts the tween. A running one is stopped first, with OnStop but without OnFinish: set that afterwards. OnFinish
    // stays set only if the last run ended by itself; Loop, MaxTime, time scale, play condition and OnStop always do.
    void Init(UpdateCallback onUpdate, TweenFunction tweenFunc, N start, N end, float time, bool toInt = false);
    void Stop();
    void ForceFinish() { t = d; } // finishes in the next pass
    void SetToEnd() { value = b + c; }
    void ForceUpdateCall()
    {
        if (active)
            OnUpdate(value);
    }
    void Pause() { ++paused; }
    void Resume() { paused -= paused > 0; }

    bool Paused() const { return paused > 0; }
    bool Active() const { return active; }
    N TweenValue() const { return value; }
    N EndValue() const { return b + c; }
    N Time() const { return t; }
    N TimeLeft() const { return d - t; }
    float TimeScale() const { return timeScale; }
    void SetTimeScale(float scale) { timeScale = scale; }

    KeptCallback<void(), KeptFor::Finish> OnFinish{*this};
    KeptCallback<void(N), KeptFor::Update> OnUpdate{*this};
    base::Callback<void()> OnStop;
    base::Callback<bool()> PlayCondition; // see SimpleTimer::PlayCondition
    float MaxTime = -1; // longest time counted per pass; -1: unlimited
    bool Loop = false;
    bool UseRealTime = false; // set it before Init

    static N EaseLinear(N t, N b, N c, N d) { return t * c / d + b; }
    static N QuadEaseIn(N t, N b, N c, N d)
    {
        t = t / d;
        return c * t * t + b;
    }
    static N QuadEaseOut(N t, N b, N c, N d)
    {
        t = t / d;
        return -c * t * (t - N(2)) + b;
    }
    static N QuadEaseInOut(N t, N b, N c, N d)
    {
        t = t / (d / N(2));
        if (t < N(1))
            return c / N(2) * t * t + b;
        return -c / N(2) * ((t - N(1)) * (t - N(3)) - N(1)) + b;
    }
    static N StrongEaseIn(N t, N b, N c, N d)
    {
        t = t / d;
        return c * Fifth(t) + b;
    }
    static N StrongEaseOut(N t, N b, N c, N d)
    {
        t = t / d - N(1);
        return c * (Fifth(t) + N(1)) + b;
    }
    static N StrongEaseInOut(N t, N b, N c, N d)
    {
        t = t / (d / N(2));
        if (t < N(1))
            return c / N(2) * Fifth(t) + b;
        return c / N(2) * (Fifth(t - N(2)) + N(2)) + b;
    }

private:
    static N Fifth(N x) { return x * x * x * x * x; }
    static N Whole(N x);
    void Update(float timeElapsed);

    TweenFunction curve = nullptr;
    N t{}, b{}, c{}, d{}, value{};
    float timeScale = 1;
    std::int32_t paused = 0;
    bool toInt = false;
    bool instant = false;
    bool active = false;
    bool ignoreFirstUpdate = true;
    bool begunAnew = false; // restarted from within its OnUpdate
};

extern template class Tween<float>;
extern template class Tween<double>;
extern template class Tween<Quad>;

class SimpleTweenDouble : public Tween<double>
{
public:
    using Tween<double>::Tween;
};

class SimpleTweenQuad : public Tween<Quad>
{
public:
    using Tween<Quad>::Tween;
};

}
