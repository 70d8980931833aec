#pragma once

union SDL_Event;

namespace platform
{

// The gamepads that the machine has, as they come and go. Every kind works, since SDL knows where their sticks and
// buttons are; the game sees them as one of the two kinds that its rules know.
class Gamepads
{
public:
    static void Handle(const SDL_Event& event);
    static void Close();
};

}
