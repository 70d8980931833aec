#pragma once

#include "base/callbacks.h"
#include "engine/core/kept_callback.h"

namespace engine
{

enum class Repeat : std::uint8_t { Once, Loop };

using SimpleTimerTick = base::Callback<void()>;

// Counts down and calls back. Use it as a field: while it runs, the frame manager keeps it and the receivers of its
// callbacks alive. Time counts from the pass after Start. It is registered by its address, so it can't be copied or
// moved.
class SimpleTimer : public base::Object
{
public:
    enum class UpdateCallbackMode : std::uint8_t { TimeLeft, T };

    SimpleTimer() = default;
    SimpleTimer(const SimpleTimer&) = delete;
    SimpleTimer& operator=(const SimpleTimer&) = delete;
    SimpleTimer(float time, SimpleTimerTick callback, Repeat repeat = Repeat::Once, FrameTime base = FrameTime::Game);

    // Restarts a running timer and ends all pauses.
    void Start(float time, SimpleTimerTick callback, Repeat repeat = Repeat::Once, FrameTime base = FrameTime::Game);
    void Restart() { Start(duration, OnFinish, repeat, base); }
    void Stop(); // forgets its callbacks
    void Pause(); // counted: needs as many calls of Resume
    void Resume();
    void AddTime(float seconds) { SetTime(std::max(0.0, t + seconds)); }
    void SetTime(double seconds);
    void Update(float timeElapsed); // called in every pass; call it to advance only this timer

    bool Active() const { return active; }
    bool Paused() const { return pauseCount > 0; }
    float TimeLeft() const { return static_cast<float>(t); }
    std::int32_t TimeSecondsLeft() const { return tSeconds; }
    float Duration() const { return duration; }
    float TimeScale() const { return timeScale; }
    void SetTimeScale(float scale) { timeScale = scale; }

    KeptCallback<void(), KeptFor::Finish> OnFinish{*this};
    base::Callback<void()> OnStop;
    base::Callbacks<void(std::int32_t)> OnSecondsChanged; // raised with the whole seconds left
    KeptCallback<void(float), KeptFor::Update> OnUpdate{*this};
    UpdateCallbackMode OnUpdateMode
        = UpdateCallbackMode::TimeLeft; // OnUpdate gets the seconds that have passed, with T the part
    // The timer ignores passes in which this returns false. It ends when the receiver is destroyed.
    base::Callback<bool()> PlayCondition;
    bool IgnoreFirstUpdate = true;

private:
    void Register();

    double t = 0;
    float duration = 0;
    float timeScale = 1;
    std::int32_t tSeconds = 0;
    std::int32_t pauseCount = 0;
    Repeat repeat = Repeat::Once;
    FrameTime base = FrameTime::Game;
    bool active = false;
};

}
