#include "platform/app/time.h"

#include "base/clock.h"

#include <chrono>
#include <thread>

namespace platform
{

namespace
{

// Stands still while the machine sleeps: a game that was closing still has the time to save after that.
using Steady = std::chrono::steady_clock;

double MachineNow()
{
    return std::chrono::duration<double>(Steady::now().time_since_epoch()).count();
}

void MachineSleepUntil(double seconds)
{
    const std::chrono::duration<double> since(seconds);
    std::this_thread::sleep_until(Steady::time_point(std::chrono::duration_cast<Steady::duration>(since)));
}

constexpr Time::Source machine{&MachineNow, &MachineSleepUntil};
const Time::Source* source = &machine;

struct State {
    // The source's time and ours when the speed last changed: our time goes on from there.
    double theirs = source->now();
    double ours = 0;
    double speed = 1;

    double last = 0;
    double sinceStart = 0;
    double smooth = 1.0 / 60;
    float delta = 1.0f / 60;
    float fixedStep = 0;
    std::int64_t wallClock = 0; // start value if the clock follows the frames, 0 otherwise
};
State state;

}

float Time::DeltaTime()
{
    return state.delta;
}

double Time::RealtimeSinceStartup()
{
    return state.sinceStart;
}

float Time::SmoothDeltaTime()
{
    return static_cast<float>(state.smooth);
}

void Time::SetSpeed(double factor)
{
    state.ours = Now();
    state.theirs = source->now();
    state.speed = std::max(factor, 0.001);
}

void Time::SetFixedStep(float seconds)
{
    state.fixedStep = seconds;
}

float Time::FixedStep()
{
    return state.fixedStep;
}

void Time::SetWallClock(std::int64_t start)
{
    state.wallClock = start;
    base::Clock::Set(start
            ? +[] { return state.wallClock + static_cast<std::int64_t>(std::floor(state.sinceStart * 1000)); }
            : nullptr);
}

void Time::SetSource(const Source* other)
{
    source = other ? other : &machine;
    Reset();
}

void Time::BeginFrame()
{
    constexpr double least = 1e-6; // never 0: some code divides by the step
    const double now = Now();
    const double step = state.fixedStep > 0 ? state.fixedStep : std::max(now - state.last, least);
    state.last = now;
    state.sinceStart += step;
    state.delta = static_cast<float>(step);
    state.smooth += (step - state.smooth) * 0.2;
}

double Time::Now()
{
    return state.ours + (source->now() - state.theirs) * state.speed;
}

void Time::SleepUntil(double seconds)
{
    source->sleepUntil(state.theirs + (seconds - state.ours) / state.speed);
}

void Time::Reset()
{
    if (state.wallClock)
        SetWallClock(0);
    state = State();
}

}
