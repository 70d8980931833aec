#pragma once

#include "game/names.h"
#include "game/server/forward.h"

namespace game
{

// A chat server with its rooms. Nothing in the game makes one yet.
class ChatServerDetails : public base::Object
{
public:
    explicit ChatServerDetails(const Json& record);

    std::int32_t ID = 0;
    std::string Name;
    std::string BaseAddress;
    std::int32_t MaxConnections = 0;
    std::int32_t TotalCurrentConnections = 0;
    Dictionary<std::int32_t, Ref<ChatRoomDef>> Rooms; // by instance

    std::string WebsocketAddress() const;
    // From a server's status. The count of the player's own room is left alone.
    void UpdateDetails(const ChatHandler& chat, const Json& status);
};

}
