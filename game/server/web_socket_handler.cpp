/*
 * Matches answers from a chat server to the messages that asked for them. SendMessage numbers a
 * message and keeps its callback; Received parses a frame and hands its records to Deliver, which
 * calls the kept callback or else OnMessage. Closed and Failed both lead to OnDisconnected and
 * clear hooks so that one end isn't told twice.
 */
#include "game/server/web_socket_handler.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/network/secrets.h"
#include "game/server/web_socket.h"
#include "game/server/web_socket_message.h"

namespace game
{

using base::Concat;

WebSocketHandler::WebSocketHandler(Ref<WebSocket> connection) : webSocket(std::move(connection))
{
    // The lambda reads OnConnected only when the socket opens, so the owner can set it after
    // construction.
    webSocket->OnOpen = Bind(this, [this] { OnConnected(); });
    webSocket->OnMessage = Bind<&WebSocketHandler::Received>(this);
    webSocket->OnBinary = Bind(this,
        [](std::size_t length) { base::Log::Info(Concat("Binary Message received from server. Length: ", length)); });
    webSocket->OnClosed = Bind<&WebSocketHandler::Closed>(this);
    webSocket->OnError = Bind<&WebSocketHandler::Failed>(this);
}

void WebSocketHandler::Connect()
{
    webSocket->Open();
}

void WebSocketHandler::Disconnect()
{
    webSocket->Close();
}

void WebSocketHandler::SendMessage(WebSocketMessage& message, Callback<void(WebSocketMessage&)> answered)
{
    message.MessageID = nextMessageID++;
    // Stored before Send, so the callback is in place whenever the answer comes.
    if (answered)
        waitingCallbacks[message.MessageID] = std::move(answered);
    webSocket->Send(message.GetJSONFields().Write());
}

void WebSocketHandler::Received(std::string_view text)
{
    const std::optional<Json> frame = Json::Parse(text);
    if (!frame || !frame->AsDictionary())
        return base::Log::Error("JSON Parse Error: " + engine::WithoutSecrets(text.substr(0, 1000)));
    if (!frame->Has("messages"_sym))
        return Deliver(*frame);
    for (const Json& record : (*frame)["messages"_sym].Items())
        Deliver(record);
}

void WebSocketHandler::Deliver(const Json& record)
{
    const Ref<WebSocketMessage> message = New<WebSocketMessage>(record);
    if (const auto* waiting = waitingCallbacks.Find(message->MessageID)) {
        // Copied and removed first: the callback may send again and change the dictionary, and a
        // second answer with this ID goes to OnMessage.
        const auto answered = *waiting;
        waitingCallbacks.Remove(message->MessageID);
        answered(*message);
    } else
        OnMessage(*message);
}

void WebSocketHandler::Closed(std::uint16_t code, std::string_view reason)
{
    base::Log::Info(Concat("WebSocket Closed! ", code, " ", reason));
    webSocket->OnError = nullptr; // told once
    OnDisconnected(code);
}

void WebSocketHandler::Failed(std::string_view reason)
{
    base::Log::Info(Concat("Error: ", reason));
    // An error on a socket that is still open is only logged.
    if (webSocket->IsOpen())
        return;
    webSocket->OnClosed = nullptr;
    webSocket->OnError = nullptr;
    OnDisconnected(0);
}

}
