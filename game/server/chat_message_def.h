/*
 * Holds the data of one chat line. ChatRoomData::AddMessage fills in its room and, for a known
 * sender, replaces the name, colour and admin level.
 */
#pragma once

#include "game/names.h"
#include "game/server/forward.h"

namespace game
{

// One line of the chat.
class ChatMessageDef : public base::Object
{
public:
    ChatMessageDef() = default;
    explicit ChatMessageDef(const Json& record);

    std::int32_t ID = -1;
    std::int32_t RoomID = -1;
    std::int32_t UserID = -1;
    std::int32_t CharacterID = -1;
    std::int32_t AdminLevel = 0;
    std::string Name = "Unknown";
    std::string Message;
    std::string ChannelName = "world";
    std::string Prefix;
    std::string HexColor = "#FFFFFF";
    std::string ClickLink;
    // White, like the default of HexColor; reading a record sets HexColor but not this.
    std::uint32_t Color = 16777215;
    std::uint32_t Time = 0; // seconds
    bool Reported = false;
    bool UserLinkOnly = false;
    bool Bold = false;
    bool Sticky = false;
    bool IsLocalUser = false;
    // Weak because the room holds its messages by Ref, and a strong link back would keep both
    // alive for ever.
    Weak<ChatRoomData> Room;
    Json Properties = Json::Dictionary();

    Ref<ChatMessageDef> Copy() const; // without room, link and look
};

}
