#pragma once

#include <string>
#include <string_view>

namespace engine
{

// An address or answer as it may be logged, shown or reported: without the values of keys that open an account, such as
// "hash" and "password".
std::string WithoutSecrets(std::string_view text);

}
