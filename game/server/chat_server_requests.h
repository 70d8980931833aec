#pragma once

#include "engine/core/simple_timer.h"
#include "game/names.h"
#include "game/server/forward.h"

namespace game
{

// The questions to a chat server. Without a connection they do nothing and nobody is answered.
// Nothing in the game makes one yet.
class ChatServerRequests : public base::Object
{
public:
    using Answered = Callback<void(WebSocketMessage&)>;

    // To the server of the chat's settings, or over another connection.
    void Connect(Callback<void()> connected, Callback<void(std::uint16_t code)> disconnected);
    void Connect(
        Ref<WebSocket> connection, Callback<void()> connected, Callback<void(std::uint16_t code)> disconnected);
    void Disconnect();
    void WasValidated() { validated = connected; }
    bool CheckConnected(bool checkValidation) const { return connected && (validated || !checkValidation); }

    // Listens to messages of one type that servers send unasked. All listeners go when the connection ends.
    void AddMessageListener(const std::string& type, Answered listener) { listeners[type].Add(std::move(listener)); }
    void RemoveMessageListener(const std::string& type, const Answered& listener) { listeners[type].Remove(listener); }

    void ValidateUser(Answered done, std::int32_t roomID, std::int32_t instanceID);
    void SendChat(std::string_view text, std::int32_t roomID, Answered done);
    void JoinChatRoom(std::int32_t roomID, std::int32_t instanceID, Answered done);
    void GetChatRooms(Answered done);
    void MuteUser(std::int32_t userID, Answered done);
    void UnmuteUser(std::int32_t userID, Answered done);
    void ReportUser(std::int32_t userID, std::string_view text, Answered done);
    void KickUser(std::int32_t userID, Answered done);
    void BanUser(std::int32_t userID, Answered done);
    void GetServerStatusUpdate(Answered done);

private:
    using Fields = std::initializer_list<std::pair<Symbol, Json>>;
    void Ask(Symbol type, Fields fields, Answered done, std::optional<std::int32_t> userID = {});
    void Connected();
    void ConnectionClosed(std::uint16_t code);
    void Received(WebSocketMessage& message);
    void Ping();

    Ref<WebSocketHandler> network;
    Dictionary<std::string, Callbacks<void(WebSocketMessage&)>> listeners;
    Callback<void()> connectCallback;
    Callback<void(std::uint16_t)> disconnectCallback;
    engine::SimpleTimer pingTimer;
    std::int64_t lastPingTime = 0; // milliseconds until the last answer
    bool connected = false;
    bool validated = false;
};

}
