#pragma once

#include <string_view>

namespace platform
{

// Whether an address leads to this machine. No proxy may be asked for it: the proxy would look for the server on its
// own machine, and read the player's key.
bool IsOwnMachine(std::string_view url);

}
