#pragma once

union SDL_Event;

namespace platform
{

// Tracks connected gamepads. SDL knows the layout of each; the game sees all of them as the kind of the first one, so a
// player may change to another and finds each button in its place.
class Gamepads
{
public:
    static void Open(); // those that are connected already; Handle hears of the others
    static void Handle(const SDL_Event& event);
    static void Close();
};

}
