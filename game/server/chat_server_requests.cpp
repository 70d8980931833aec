/*
 * Turns questions to the chat server into messages over one web socket and hands the answers back.
 * Connect installs the handlers, Connected starts the regular pings, and ConnectionClosed undoes
 * this before it tells the owner. The question methods all go through Ask, which adds the user and
 * the hash and does nothing until Connected has run. Messages that reach Received go to the
 * listeners of their type.
 */
#include "game/server/chat_server_requests.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/core/util/utils_time.h"
#include "game/app/game_settings.h"
#include "game/server/chat_settings.h"
#include "game/server/server_web_socket.h"
#include "game/server/web_socket_handler.h"
#include "game/server/web_socket_message.h"

namespace game
{

// --- The connection

void ChatServerRequests::Connect(Callback<void()> opened, Callback<void(std::uint16_t)> closed)
{
    Connect(New<ServerWebSocket>(ChatSettings::Instance().SocketServer), std::move(opened), std::move(closed));
}

void ChatServerRequests::Connect(
    Ref<WebSocket> connection, Callback<void()> opened, Callback<void(std::uint16_t)> closed)
{
    // Both are stored before the address is checked. When the address is turned away, neither is
    // called.
    connectCallback = std::move(opened);
    disconnectCallback = std::move(closed);
    const std::string& server = connection->Address;
    if (server.empty())
        return base::Log::Error("No Chat URL");
    if (!server.starts_with("wss://"))
        return base::Log::Error("not connected to a chat server that would get the player's key in the open");
    base::Log::Info("Connecting to " + server);
    connected = validated = false; // an earlier connection no longer counts
    network = New<WebSocketHandler>(std::move(connection));
    // The handlers are set before Connect, so that no event of the new connection can come before
    // somebody receives it.
    network->OnConnected = Bind<&ChatServerRequests::Connected>(this);
    network->OnDisconnected = Bind<&ChatServerRequests::ConnectionClosed>(this);
    network->OnMessage = Bind<&ChatServerRequests::Received>(this);
    network->Connect();
}

void ChatServerRequests::Disconnect()
{
    // The flags, the timer and the listeners stay as they are here. ConnectionClosed resets them
    // when the handler reports the end.
    if (network)
        network->Disconnect();
}

void ChatServerRequests::Connected()
{
    constexpr float secondsBetweenPings = 50;
    // Set before the callback runs, so that the callback can already ask something, such as
    // ValidateUser. Ask would drop it otherwise.
    connected = true;
    pingTimer.Start(secondsBetweenPings, Bind<&ChatServerRequests::Ping>(this), engine::Repeat::Loop);
    connectCallback();
}

void ChatServerRequests::ConnectionClosed(std::uint16_t code)
{
    // All state is reset before the callback, so that it may connect again and add listeners
    // without losing them to this clean-up.
    connected = validated = false;
    pingTimer.Stop();
    listeners.Clear();
    disconnectCallback(code);
}

void ChatServerRequests::Received(WebSocketMessage& message)
{
    if (const auto* wanted = listeners.Find(message.Type)) {
        // A copy, since a listener may add or remove listeners while the list is being called.
        const auto all = *wanted;
        all(message);
    }
}

void ChatServerRequests::Ping()
{
    // Each ping captures its own start. Sent at 1000 and answered at 1080, it sets lastPingTime to
    // 80, which goes out with the next ping; the first one carries 0.
    const auto answered = [this, start = engine::Utils::GetTimer()](
                              WebSocketMessage&) { lastPingTime = engine::Utils::GetTimer() - start; };
    Ask("keepalive"_sym, {{"ping"_sym, lastPingTime}}, Bind(this, answered));
}

// --- Questions

void ChatServerRequests::Ask(Symbol type, Fields fields, Answered done, std::optional<std::int32_t> userID)
{
    if (!connected)
        return;
    const Ref<WebSocketMessage> message = New<WebSocketMessage>();
    // Values that are nothing are left out, so callers can list optional fields without a test of
    // their own.
    for (const auto& [name, value] : fields)
        if (!value.IsNothing())
            message->SetField(name, value);
    const ChatSettings& settings = ChatSettings::Instance();
    message->Type = type.Text();
    // MuteUser and UnmuteUser put the other user's ID here in place of the player's own.
    // ReportUser, KickUser and BanUser name him in a field instead.
    message->UserID = userID.value_or(settings.UserID);
    message->Hash = settings.SocketHash;
    network->SendMessage(*message, std::move(done));
}

void ChatServerRequests::ValidateUser(Answered done, std::int32_t roomID, std::int32_t instanceID)
{
    // An ID of 0 or less means none, and Ask leaves the field out. Room 12 is sent as the text
    // "12", instance 5 as a number and under two names.
    const Json room = roomID > 0 ? Json(base::Concat(roomID)) : Json();
    const Json instance = instanceID > 0 ? Json(instanceID) : Json();
    Ask("validateuser"_sym,
        {{"game_id"_sym, ChatSettings::Instance().GameID},
            {"unlinked_user_id"_sym, GameSettings::Instance().UnlinkedUserID}, {"room_id"_sym, room},
            {"heavy_instance_id"_sym, instance}, {"instance_id"_sym, instance}},
        std::move(done));
}

void ChatServerRequests::SendChat(std::string_view text, std::int32_t roomID, Answered done)
{
    Ask("chat"_sym, {{"room_id"_sym, roomID}, {"message"_sym, text}}, std::move(done));
}

void ChatServerRequests::JoinChatRoom(std::int32_t roomID, std::int32_t instanceID, Answered done)
{
    // The room is sent as text, as in ValidateUser, while SendChat sends it as a number.
    Ask("join"_sym, {{"room_id"_sym, base::Concat(roomID)}, {"heavy_instance_id"_sym, instanceID}}, std::move(done));
}

void ChatServerRequests::GetChatRooms(Answered done)
{
    Ask("getrooms"_sym, {{"room_id"_sym, ChatSettings::Instance().GameID}}, std::move(done));
}

void ChatServerRequests::MuteUser(std::int32_t userID, Answered done)
{
    Ask("mutelist"_sym, {{"action"_sym, "add"}}, std::move(done), userID);
}

void ChatServerRequests::UnmuteUser(std::int32_t userID, Answered done)
{
    Ask("mutelist"_sym, {{"action"_sym, "remove"}}, std::move(done), userID);
}

void ChatServerRequests::ReportUser(std::int32_t userID, std::string_view text, Answered done)
{
    Ask("report"_sym, {{"message"_sym, text}, {"other_user_id"_sym, userID}}, std::move(done));
}

void ChatServerRequests::KickUser(std::int32_t userID, Answered done)
{
    Ask("kick"_sym, {{"other_user_id"_sym, userID}}, std::move(done));
}

void ChatServerRequests::BanUser(std::int32_t userID, Answered done)
{
    Ask("ban"_sym, {{"other_user_id"_sym, userID}}, std::move(done));
}

void ChatServerRequests::GetServerStatusUpdate(Answered done)
{
    Ask("allserverstatus"_sym, {}, std::move(done));
}

}
