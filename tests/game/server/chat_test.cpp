/*
 * Checks the chat classes without a network: how a room trims and completes its messages, how a
 * server description is merged with updates, and how requests are matched with their answers. For
 * the last, a fake socket records what is sent, and the test plays the server by calling OnOpen
 * and OnMessage itself. User IDs are set on shared instances before they are needed.
 */
#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "game/server/chat_handler.h"
#include "game/server/chat_message_def.h"
#include "game/server/chat_room_data.h"
#include "game/server/chat_room_def.h"
#include "game/server/chat_server_details.h"
#include "game/server/chat_server_requests.h"
#include "game/server/chat_settings.h"
#include "game/server/chat_user_def.h"
#include "game/server/web_socket.h"
#include "game/server/web_socket_message.h"

#include <gmock/gmock.h>

namespace game
{

namespace
{

Json Read(std::string_view text)
{
    return Json::Parse(text).value();
}

TEST(ChatRoomData, KeepsSomeHundredLines)
{
    // Must match the user_id of the message below, which makes it count as the local user's own.
    ChatHandler::Instance().UserID = 5;
    const Ref<ChatRoomData> room = New<ChatRoomData>();
    room->AddChatUser(New<ChatUserDef>(Read(R"({"user_id":5,"name":"Ada","color":"green"})")));
    room->AddStickyMessage(New<ChatMessageDef>());
    for (int i = 0; i < 400; ++i)
        room->Announce("x");
    // The sticky message and 400 announcements make 401. The next AddMessage clears the old lines
    // and leaves one.
    EXPECT_EQ(room->Messages.size(), 401u);
    room->AddMessage(New<ChatMessageDef>(Read(R"({"user_id":5,"name":"?","color":"purple","properties":{"a":1}})")));
    EXPECT_EQ(room->Messages.size(), 1u);
    const ChatMessageDef& own = *room->LastMessage();
    // The name comes from the user known to the room, not from the "?" in the message, and the
    // message's purple isn't used either.
    EXPECT_EQ(own.Name + own.HexColor, "Ada#0099FF");
    EXPECT_TRUE(own.IsLocalUser);
    EXPECT_EQ(ChatMessageDef(Read(R"({"color":"purple"})")).HexColor, "#FF3399");
    EXPECT_EQ(ChatUserDef(Read(R"({"color":"purple"})")).HexColor, "purple");
}

TEST(ChatServerDetails, KeepTheFirstDescriptionOfARoomAndTheLastCount)
{
    const Ref<ChatServerDetails> server = New<ChatServerDetails>(Read(R"({"id":2,"server_addess":"chat.test"})"));
    EXPECT_EQ(server->WebsocketAddress(), "wss://chat.test/websocket/");
    server->UpdateDetails(ChatHandler::Instance(), Read(R"({"total_connections":9,"rooms":[
        {"instance_id":7,"heavy_instance_id":5,"name":"a","user_count":3,"connected_users":4},
        {"instance_id":7,"name":"b","connected_users":6}]})"));
    const ChatRoomDef& room = *server->Rooms[7];
    // Reads as server 2, name "a", instance 7 and 6 users: the second entry for the same room
    // changes the count but not the name.
    EXPECT_EQ(base::Concat(room.ServerID, room.Name, room.InstanceID, room.UserCount), "2a76");
    EXPECT_EQ(server->TotalCurrentConnections, 9);
}

// Open does nothing, so a connection stays pending until the test calls OnOpen. Close reports code
// 1000 at once.
struct Socket : WebSocket {
    using WebSocket::WebSocket;
    void Open() override { }
    void Send(std::string_view text) override { sent.emplace_back(text); }
    void Close() override { OnClosed(1000, "bye"); }
    std::vector<std::string> sent;
};

TEST(ChatServerRequests, AnswerWhoeverAsked)
{
    ChatSettings::Instance().UserID = 3;
    ChatSettings::Instance().SocketHash = "key";
    const Ref<ChatServerRequests> chat = New<ChatServerRequests>();
    const Ref<Socket> socket = New<Socket>("wss://chat.test/");
    std::string log;
    const ChatServerRequests::Answered answered = Bind(chat, [&](WebSocketMessage& m) { log += m.Type + " "; });
    // Asked before there is a connection, this is neither sent later nor given a number: the first
    // message on the socket is validateuser with message_id 1.
    chat->GetChatRooms(answered);
    chat->Connect(socket, {}, Bind(chat, [&](std::uint16_t code) { log += base::Concat(code); }));
    socket->OnOpen();
    chat->ValidateUser(answered, 12, 7);
    chat->MuteUser(55, {});
    EXPECT_THAT(socket->sent,
        testing::ElementsAre(
            R"({"game_id":1,"unlinked_user_id":0,"room_id":"12","heavy_instance_id":7,"instance_id":7,)"
            R"("message_id":1,"type":"validateuser","user_id":3,"hash":"key"})",
            R"({"action":"add","message_id":2,"type":"mutelist","user_id":55,"hash":"key"})"));
    chat->AddMessageListener("chat", answered);
    // An answer uses up its request, so the second one with ID 1 is ignored. A message without an
    // ID goes to the listener for its type.
    socket->OnMessage(R"({"messages":[{"message_id":1,"type":"ok"},{"message_id":1,"type":"late"},{"type":"chat"}]})");
    EXPECT_EQ(log, "ok chat ");
    for (const float seconds : {0.f, 0.f, 50.f})
        engine::EnterFrameManager::Instance().EnterFrame(seconds, 0);
    EXPECT_THAT(socket->sent.back(), testing::StartsWith(R"({"ping":0,"message_id":3,"type":"keepalive")"));
    chat->Disconnect();
    EXPECT_FALSE(chat->CheckConnected(false));
    EXPECT_EQ(log, "ok chat 1000");

    chat->Connect(socket, {}, {});
    socket->OnOpen();
    EXPECT_TRUE(chat->CheckConnected(false));
    // Connecting to another socket replaces the open one, and the new one hasn't opened yet.
    chat->Connect(New<Socket>("wss://other.test/"), {}, {});
    EXPECT_FALSE(chat->CheckConnected(false));
}

}

}
