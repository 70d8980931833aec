#pragma once

#include "game/server/web_socket.h"

namespace platform
{
class WebSocketConnection;
}

namespace game
{

// A websocket over the network. The frame manager keeps it from Open until its end. Nothing in the game makes one yet.
class ServerWebSocket : public WebSocket
{
public:
    // `authorities`: a file with certificates to trust instead of the system's.
    explicit ServerWebSocket(std::string_view address, std::string authorities = {});

    void Open() override;
    void Send(std::string_view text) override;
    void Close() override;
    bool IsOpen() const override { return isOpen; }

private:
    void Update(float elapsed);

    const std::string authorities;
    Ref<platform::WebSocketConnection> connection;
    bool isOpen = false;
};

}
