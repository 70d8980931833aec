#pragma once

#include "game/names.h"

namespace game
{

// A user in a room of the chat. Nothing in the game makes one yet.
class ChatUserDef : public base::Object
{
public:
    ChatUserDef() = default;
    explicit ChatUserDef(const Json& record);

    std::int32_t ID = -1;
    std::string Name;
    std::string HexColor = "#FFFFFF";
    std::uint32_t Color = 16777215;
    std::int32_t AdminLevel = 0; // above 0: a moderator
    bool AlreadyJoined = false;
    std::vector<std::int32_t> MuteList;
};

}
