#include "engine/network/server_address.h"

namespace engine
{

bool IsTrustedServer(std::string_view address)
{
    constexpr std::string_view secure = "https://", plain = "http://";
    if (address.starts_with(secure))
        return address.size() > secure.size();
    if (!address.starts_with(plain))
        return false;
    address.remove_prefix(plain.size());
    const std::string_view server = address.substr(0, address.find_first_of("/?#\\"));
    // "http://127.0.0.1@elsewhere" names a user, not a server.
    if (server.find('@') != server.npos)
        return false;
    const std::string_view host
        = server.starts_with('[') ? server.substr(0, server.find(']') + 1) : server.substr(0, server.find(':'));
    return host == "127.0.0.1" || host == "localhost" || host == "[::1]";
}

}
