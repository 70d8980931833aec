/*
 * Offers the rooms in a dropdown whose title follows the chat, not the click. A choice by the
 * player is undone at once and passed on through OnRoomSelected; the title changes when
 * SetCurrentRoom is called. The telling flag keeps selections made by code from being taken for
 * the player's.
 */
#include "game/hud/boxes/chat_room_selector.h"

#include "base/scoped.h"
#include "base/text.h"
#include "engine/ui/kit.h"
#include "engine/ui/lists/dropdown_box.h"
#include "game/server/chat_room_def.h"

namespace game
{

namespace
{

constexpr float left = 34, right = 32; // kept free for the chat's buttons

std::string Title(const Ref<ChatRoomDef>& room)
{
    // A room "Lobby" with 12 users reads "Lobby (12)".
    return room ? base::Concat(room->Name, " (", room->UserCount, ')') : "";
}

}

ChatRoomSelector::ChatRoomSelector()
    : background(engine::AddPanel(*this, "BGThin")),
      rooms(New<engine::DropdownBox<Ref<ChatRoomDef>>>())
{
    rooms->MakeMenu();
    rooms->Init({{}, &Title}, 100, 24);
    rooms->SetPosition({left, 5});
    rooms->OnItemSelected.Add(Bind<&ChatRoomSelector::Selected>(this));
    addChild(rooms);
}

void ChatRoomSelector::Layout(std::int32_t width, std::int32_t height)
{
    background->SetWidth(float(width));
    background->SetHeight(float(height));
    rooms->Layout(float(width) - left - right, 24);
}

void ChatRoomSelector::SetRooms(const std::vector<Ref<ChatRoomDef>>& to)
{
    all = to;
    rooms->Init({all, &Title}, std::int32_t(rooms->Width()), 24);
}

void ChatRoomSelector::SetCurrentRoom(std::int32_t instanceID)
{
    const auto found = std::ranges::find(all, instanceID, [](const ChatRoomDef* room) { return room->InstanceID; });
    // An unknown ID leaves the current room as it was, so SetRooms has to come before
    // SetCurrentRoom.
    if (found == all.end())
        return;
    current = *found;
    ShowCurrentRoom();
}

void ChatRoomSelector::ShowCurrentRoom()
{
    const base::Scoped quiet(telling, false);
    if (current)
        rooms->SetSelectedItem(current);
}

// The chat may refuse the change, so the title waits for it.
void ChatRoomSelector::Selected(const Ref<ChatRoomDef>& room)
{
    if (!telling || !room)
        return;
    // A reference of our own, since the one passed in may belong to the selection that
    // ShowCurrentRoom is about to change.
    const Ref<ChatRoomDef> wanted = room;
    ShowCurrentRoom();
    OnRoomSelected(*wanted);
}

}
