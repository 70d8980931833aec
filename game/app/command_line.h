#pragma once

#include "base/forward.h"

namespace platform
{
class Switches;
}

namespace game
{

// The switches that are the game's own business; the others are the application's.
struct CommandLine {
    bool admin; // developers' tools, if the server calls the account an admin
    bool gamepad; // the consoles' interface
    bool lighting; // writes into the log what coloured lights would show
    bool olderCatchUp; // parties catch up by the older rules
    std::string server; // the play server's address, with a slash at its end
    std::string scene; // "launcher", "gallery", "widgets" or "console"; else the game
    std::string journey; // a file to play
    std::string pictures; // where a journey's pictures go
    std::string shot; // a picture that is taken before the end
    double seconds; // after which it ends; 0 is never

    explicit CommandLine(platform::Switches& line);
};

}
