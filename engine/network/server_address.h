#pragma once

#include <string_view>

namespace engine
{

// Whether the account's secrets may be sent to this address: https, or http to this machine. Ask it for every address
// that an answer names.
bool IsTrustedServer(std::string_view address);

}
