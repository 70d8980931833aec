#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/names.h"
#include "game/server/forward.h"

namespace game
{

// The top of the chat: the room with its number of users, and the other rooms to choose from.
class ChatRoomSelector : public engine::Drawable
{
public:
    ChatRoomSelector();
    void Layout(std::int32_t width, std::int32_t height);
    void SetRooms(const std::vector<Ref<ChatRoomDef>>&);
    void SetCurrentRoom(std::int32_t instanceID); // nobody is told
    void ShowCurrentRoom(); // call when users came or went
    Callback<void(const ChatRoomDef&)> OnRoomSelected;

private:
    void Selected(const Ref<ChatRoomDef>&);

    Ref<engine::Drawable> background;
    Ref<engine::DropdownBox<Ref<ChatRoomDef>>> rooms;
    std::vector<Ref<ChatRoomDef>> all;
    Ref<ChatRoomDef> current;
    bool telling = true;
};

}
