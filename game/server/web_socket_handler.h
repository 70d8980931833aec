#pragma once

#include "game/names.h"
#include "game/server/forward.h"

namespace game
{

// A connection to a chat server. Answers go to the caller, all other messages to OnMessage.
// Owned by the ChatServerRequests. Nothing in the game makes one yet.
class WebSocketHandler : public base::Object
{
public:
    explicit WebSocketHandler(Ref<WebSocket> connection);

    Callback<void()> OnConnected;
    Callback<void(std::uint16_t code)> OnDisconnected; // 0: without a code
    Callback<void(WebSocketMessage&)> OnMessage;

    void Connect();
    void Disconnect();
    void SendMessage(WebSocketMessage& message, Callback<void(WebSocketMessage&)> answered);

private:
    void Received(std::string_view text);
    void Deliver(const Json& record);
    void Closed(std::uint16_t code, std::string_view reason);
    void Failed(std::string_view reason);

    Ref<WebSocket> webSocket;
    std::int32_t nextMessageID = 1;
    Dictionary<std::int32_t, Callback<void(WebSocketMessage&)>> waitingCallbacks; // by message
};

}
