#pragma once

#include "game/names.h"

namespace game
{

// A room as the list of rooms shows it. Nothing in the game makes one yet.
class ChatRoomDef : public base::Object
{
public:
    ChatRoomDef() = default;
    explicit ChatRoomDef(const Json& record);

    std::int32_t ServerID = -1;
    std::int32_t RoomID = -1;
    std::string Name;
    bool CanJoin = true;
    bool IsInstance = true;
    std::int32_t MaxUsers = 0;
    std::int32_t UserCount = 0;
    std::int32_t InstanceID = 0;
};

}
