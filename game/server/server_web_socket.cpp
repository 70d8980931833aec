/*
 * Runs a network connection from the frame loop. Open makes the connection and hooks Update into
 * the frame manager; Update then takes the waiting news and passes it to the callbacks, until news
 * of a close or failure drops both the connection and the hook. Send and Close do nothing while
 * there is no connection.
 */
#include "game/server/server_web_socket.h"

#include "engine/core/enter_frame_manager.h"
#include "platform/web/web_socket_connection.h"

namespace game
{

ServerWebSocket::ServerWebSocket(std::string_view address, std::string authorities)
    : WebSocket(address),
      authorities(std::move(authorities))
{
}

void ServerWebSocket::Open()
{
    connection = New<platform::WebSocketConnection>(Address, authorities);
    engine::EnterFrameManager::Instance().Add(this, Bind<&ServerWebSocket::Update>(this), engine::FrameTime::Real);
}

void ServerWebSocket::Send(std::string_view text)
{
    if (connection)
        connection->Send(std::string(text));
}

void ServerWebSocket::Close()
{
    // Only asks for the end: connection and isOpen stay as they are until Update takes the Closed
    // or Failed news.
    if (connection)
        connection->Close();
}

void ServerWebSocket::Update(float)
{
    using Kind = platform::WebSocketConnection::News::Kind;
    // The others wait, so that a flood doesn't stop the game.
    constexpr int mostInAFrame = 50;
    constexpr std::size_t mostBytesInAFrame = 64 << 10; // a longer message comes alone
    if (OnMessage.IsReceiverGone())
        Close(); // without a receiver nothing else closes the connection
    std::size_t taken = 0;
    // The size is tested before a message is taken, so with 65,535 bytes taken one more still
    // comes, whatever its length.
    for (int i = 0; i < mostInAFrame && taken < mostBytesInAFrame && connection; ++i) {
        const auto news = connection->TakeNews();
        if (!news)
            return;
        taken += news->text.size();
        isOpen = news->kind != Kind::Closed && news->kind != Kind::Failed;
        // Settled before the callback runs, so IsOpen already answers false in OnClosed and
        // OnError.
        if (!isOpen) {
            connection = nullptr;
            engine::EnterFrameManager::Instance().Remove(this);
        }
        switch (news->kind) {
        case Kind::Opened:
            OnOpen();
            break;
        case Kind::Text:
            OnMessage(news->text);
            break;
        case Kind::Binary:
            OnBinary(news->text.size());
            break;
        case Kind::Closed:
            OnClosed(news->code, news->text);
            break;
        case Kind::Failed:
            OnError(news->text);
            break;
        }
    }
}

}
