#pragma once

#include <string>

namespace platform
{

// Whether an address leads to this machine. No proxy may be asked for it: it would look for the server on its own
// machine, and read the player's key.
bool IsOwnMachine(const std::string& url);

}
