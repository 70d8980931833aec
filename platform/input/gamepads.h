#pragma once

union SDL_Event;

namespace platform
{

// Tracks connected gamepads. SDL knows the layout of each; the game sees them as one of the two kinds that it supports.
class Gamepads
{
public:
    static void Open(); // those that are connected already; Handle hears of the others
    static void Handle(const SDL_Event& event);
    static void Close();
};

}
