#pragma once

#include "base/singleton.h"
#include "game/names.h"
#include "game/server/forward.h"

namespace game
{

// The login's settings for the chat.
// Nothing in the game makes one yet.
class ChatSettings : public base::Object, public base::Singleton<ChatSettings>
{
public:
    std::int32_t UserID = 0;
    std::string SocketServer; // the whole address
    std::string SocketHash; // secret
    std::int32_t GameID = 1;
    std::vector<Ref<ChatServerDetails>> ServerList;
};

}
