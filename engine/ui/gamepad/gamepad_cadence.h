#pragma once

#include "engine/core/simple_timer.h"

namespace engine
{

enum class AxisDirection;

// When a held button or stick repeats, in real time: sooner and sooner.
class GamepadCadence
{
public:
    void Start(); // of a button
    void Start(AxisDirection to); // of a stick
    void Next(); // after a repeat
    void Stop();
    bool Running() const { return running; }
    bool IsDue() const { return timer.TimeLeft() <= 0; }
    AxisDirection Direction() const { return direction; } // of the stick

private:
    void Wait(float seconds);

    SimpleTimer timer;
    float interval = 0;
    AxisDirection direction{};
    bool running = false;
};

}
