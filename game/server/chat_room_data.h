#pragma once

#include "game/names.h"
#include "game/server/forward.h"

namespace game
{

// The room that the player is in.
class ChatRoomData : public base::Object
{
public:
    static constexpr std::size_t MAXMESSAGES = 400;

    std::int32_t RoomID = 1;
    std::int32_t InstanceID = 1;
    std::vector<Ref<ChatMessageDef>> Messages; // pinned ones first, then in the order in which they came
    std::string RoomType; // goes into each message, like the prefix
    std::string Prefix;
    Dictionary<std::int32_t, Ref<ChatUserDef>> UserDetails;

    ChatMessageDef* LastMessage() const;
    void AddMessage(Ref<ChatMessageDef> message);
    void AddStickyMessage(Ref<ChatMessageDef> message); // pinned
    void Announce(std::string_view text); // of the chat itself
    void SendMessage(std::string_view) { } // the chat is switched off
    void AddChatUser(Ref<ChatUserDef> user);
    ChatUserDef* GetChatUser(std::int32_t id) const { return UserDetails.Get(id); }
    void RemoveChatUser(std::int32_t id) { UserDetails.Remove(id); }
    void SetRoom(std::int32_t roomID, std::int32_t instanceID);
    void Clear();

private:
    void MakeRoom();

    std::int32_t stickyMessages = 0;
};

}
