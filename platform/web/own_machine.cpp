/*
 * Cuts the server out of an address, drops its port and compares the rest, case included, with
 * three names of the local machine.
 */
#include "platform/web/own_machine.h"

namespace platform
{

bool IsOwnMachine(std::string_view url)
{
    constexpr std::string_view afterScheme = "://";
    const std::size_t start = url.find(afterScheme);
    if (start == url.npos)
        return false;
    url.remove_prefix(start + afterScheme.size());
    const std::string_view server = url.substr(0, url.find_first_of("/?#"));
    // "http://127.0.0.1@elsewhere" names a user, not a server.
    if (server.find('@') != server.npos)
        return false;
    // An IPv6 address has colons of its own: "[::1]:80" must become "[::1]", not "[".
    const std::string_view host
        = server.starts_with('[') ? server.substr(0, server.find(']') + 1) : server.substr(0, server.find(':'));
    return host == "127.0.0.1" || host == "localhost" || host == "[::1]";
}

}
