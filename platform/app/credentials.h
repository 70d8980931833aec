#pragma once

#include "base/forward.h"

namespace platform
{

// The protected place for the one credential that the game remembers: a file that only this user can read and only this
// device can decipher. (A desktop's keyring would stop the game while it asks for its password.)
class Credentials
{
public:
    static std::string Get(); // empty when there is none
    // An empty one clears the entry. False, with the reason in the log, when that couldn't be done.
    static bool Set(std::string_view secret);
    static bool Clear() { return Set({}); }
};

}
