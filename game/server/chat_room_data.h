#pragma once

#include "game/names.h"
#include "game/server/forward.h"

namespace game
{

class ChatRoomData : public base::Object
{
public:
    std::vector<Ref<ChatMessageDef>> Messages;
    Dictionary<std::int32_t, Ref<ChatUserDef>> UserDetails;
    ChatMessageDef* LastMessage() const;
    void AddMessage(Ref<ChatMessageDef>);
    void Announce(std::string_view);
    void SendMessage(std::string_view); // does nothing
};

}
