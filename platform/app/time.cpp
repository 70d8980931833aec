#include "platform/app/time.h"

#include <chrono>

namespace platform
{

namespace
{

using Clock = std::chrono::steady_clock;

struct State {
    Clock::time_point last = Clock::now();
    double sinceStart = 0;
    float delta = 1.0f / 60;
    float smooth = 1.0f / 60;
    float fixedStep = 0;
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
    return state.smooth;
}

void Time::SetFixedStep(float seconds)
{
    state.fixedStep = seconds;
}

float Time::FixedStep()
{
    return state.fixedStep;
}

void Time::BeginFrame()
{
    constexpr double least = 1e-6;
    const Clock::time_point now = Clock::now();
    const double measured = std::chrono::duration<double>(now - state.last).count();
    state.last = now;
    const double step = state.fixedStep > 0 ? state.fixedStep : std::max(measured, least);
    state.sinceStart += step;
    state.delta = static_cast<float>(step);
    state.smooth += (state.delta - state.smooth) * 0.2f;
}

void Time::Reset()
{
    state = State();
}

}
