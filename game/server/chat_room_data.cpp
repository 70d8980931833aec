/*
 * Keeps the lines and users of a chat room. The pinned lines fill the first stickyMessages places
 * of Messages, so whatever inserts or clears lines must keep that count in step. AddMessage takes
 * name and colour from the stored user, so a user has to be added before his lines.
 */
#include "game/server/chat_room_data.h"

#include "game/server/chat_handler.h"
#include "game/server/chat_message_def.h"
#include "game/server/chat_user_def.h"

namespace game
{

ChatMessageDef* ChatRoomData::LastMessage() const
{
    return Messages.empty() ? nullptr : Messages.back().Get();
}

void ChatRoomData::MakeRoom()
{
    // Tested before a line is added, so 401 lines can stand; the next one then empties the whole
    // list, pinned lines included, and starts it anew.
    if (Messages.size() <= MAXMESSAGES)
        return;
    Messages.clear();
    stickyMessages = 0;
}

void ChatRoomData::AddMessage(Ref<ChatMessageDef> message)
{
    message->Prefix = Prefix;
    // A line from an unknown sender keeps the name and colour that it came with.
    if (const ChatUserDef* user = GetChatUser(message->UserID)) {
        message->AdminLevel = user->AdminLevel;
        message->HexColor = user->HexColor;
        message->Name = user->Name;
        // The player's own lines get their own colour, but not if he has an admin level: then the
        // user's colour stays.
        if (message->UserID == ChatHandler::Instance().UserID && user->AdminLevel == 0) {
            message->IsLocalUser = true;
            message->HexColor = "#0099FF";
        }
    }
    message->ChannelName = RoomType;
    message->Room = this;
    MakeRoom();
    Messages.push_back(std::move(message));
}

void ChatRoomData::AddStickyMessage(Ref<ChatMessageDef> message)
{
    message->Sticky = true;
    // Goes to the very front, so the newest pinned line comes first.
    Messages.insert(Messages.begin(), std::move(message));
    ++stickyMessages;
}

void ChatRoomData::Announce(std::string_view text)
{
    const Ref<ChatMessageDef> message = New<ChatMessageDef>();
    message->Name = "Chat";
    message->ChannelName.clear();
    message->Message = text;
    MakeRoom();
    Messages.push_back(message);
}

void ChatRoomData::AddChatUser(Ref<ChatUserDef> user)
{
    // Read before the move, which may leave user empty.
    const std::int32_t id = user->ID;
    UserDetails[id] = std::move(user);
}

void ChatRoomData::SetRoom(std::int32_t roomID, std::int32_t instanceID)
{
    RoomID = roomID;
    InstanceID = instanceID;
    // Only the pinned lines move along to the new room; the others keep the id of the room they
    // came from.
    for (std::int32_t i = 0; i < stickyMessages; ++i)
        Messages[static_cast<std::size_t>(i)]->RoomID = roomID;
}

void ChatRoomData::Clear()
{
    Messages.clear();
    UserDetails.Clear();
    stickyMessages = 0;
}

}
