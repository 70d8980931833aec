/*
 * Judges an address by its beginning, in small letters: https needs something after it, http must
 * name this machine.
 */
#include "engine/network/server_address.h"

#include "platform/web/own_machine.h"

namespace engine
{

bool IsTrustedServer(std::string_view address)
{
    constexpr std::string_view secure = "https://";
    if (address.starts_with(secure))
        return address.size() > secure.size();
    return address.starts_with("http://") && platform::IsOwnMachine(address);
}

}
