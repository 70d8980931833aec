/*
 * Makes Open, Send and Close throw std::logic_error unless a derived class overrides them.
 */
#include "game/server/web_socket.h"

#include <stdexcept>

namespace game
{

namespace
{

[[noreturn]] void ThrowNotImplemented()
{
    throw std::logic_error("this platform has no websockets");
}

}

void WebSocket::Open()
{
    ThrowNotImplemented();
}

void WebSocket::Send(std::string_view)
{
    ThrowNotImplemented();
}

void WebSocket::Close()
{
    ThrowNotImplemented();
}

}
