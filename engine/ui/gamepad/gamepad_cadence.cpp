#include "engine/ui/gamepad/gamepad_cadence.h"

namespace engine
{

void GamepadCadence::Start()
{
    running = true;
    Wait(0.4f); // a press of a quarter of a second must not repeat
}

void GamepadCadence::Start(AxisDirection to)
{
    direction = to;
    running = true;
    Wait(0.3f); // nor must a short push
}

void GamepadCadence::Next()
{
    Wait(std::clamp(interval - 0.05f, 0.01f, 0.1f));
}

void GamepadCadence::Stop()
{
    running = false;
    timer.Stop();
}

void GamepadCadence::Wait(float seconds)
{
    interval = seconds;
    timer.Start(seconds, nullptr, Repeat::Once, FrameTime::Real);
}

}
