#pragma once

#include "base/forward.h"

namespace platform
{

// Stores the player's credential in a file that only this user can read and only this device can decrypt. (A desktop's
// keyring would block the game while it asks for its password.)
class Credentials
{
public:
    static std::string Get(); // empty when there is none
    // An empty secret deletes the entry. Returns false if that failed; the log says why.
    static bool Set(std::string_view secret);
    static bool Clear() { return Set({}); }
};

}
