#pragma once

#include "game/names.h"

namespace game
{

// A connection that carries texts both ways, for a platform to implement. Everything it tells comes on the main thread,
// and nothing while Open runs. Owned by its WebSocketHandler. Nothing in the game makes one yet.
class WebSocket : public base::Object
{
public:
    explicit WebSocket(std::string_view address) : Address(address) { }

    const std::string Address;
    Callback<void()> OnOpen;
    Callback<void(std::string_view text)> OnMessage;
    Callback<void(std::size_t length)> OnBinary;
    Callback<void(std::uint16_t code, std::string_view reason)> OnClosed;
    Callback<void(std::string_view reason)> OnError; // the socket may still be open

    virtual void Open();
    virtual void Send(std::string_view text);
    virtual void Close();
    virtual bool IsOpen() const { return false; }
};

}
