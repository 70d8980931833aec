/*
 * Stands in for a chat connection with empty calls and fixed answers, so that code using the chat
 * runs without one. No method here writes a field or raises an event; the state is there for
 * others to read and set.
 */
#pragma once

#include "base/singleton.h"
#include "game/names.h"
#include "game/server/forward.h"

namespace game
{

// The chat as the interface sees it. It is switched off: it never connects, and its calls do nothing.
class ChatHandler : public base::Object, public base::Singleton<ChatHandler>
{
public:
    // ChatRoomData::AddMessage compares it with the sender's id to recognise the player's own
    // lines.
    std::int32_t UserID = 0;
    std::int32_t ConnectedServerID = -1;
    std::int32_t ConnectionRoomInstanceID = -1;

    bool IsConnected() const { return false; }
    // Since this is none, callers must test the result before they use the room.
    ChatRoomData* ActiveRoom() const { return nullptr; }
    bool IsAdminUser() const { return false; }
    bool IsUserMuted(std::int32_t) const { return false; }
    ChatRoomData* GetRoomByInstanceID(std::int32_t) const { return nullptr; }

    void Connect() { }
    void Disconnect() { }
    void Reconnect() { }
    void ChangeRoom(std::int32_t /*serverID*/, std::int32_t /*roomID*/, std::int32_t /*instanceID*/) { }
    void SendMessage(std::string_view, std::int32_t /*roomID*/) { }
    void ReportMessage(ChatMessageDef&) { }
    void LoadAvailableRooms() { }
    // The callback is dropped without being called, so nothing may wait for it.
    void RefreshServerList(Callback<void()>) { }
    void KickUser(std::int32_t) { }
    void BanUser(std::int32_t) { }
    void MuteUser(std::int32_t) { }
    void UnmuteUser(std::int32_t) { }

    // Listeners may subscribe as usual, but no method of this class raises these events.
    Event<void(ChatRoomData&)> ChatRoomChangedEvent;
    Event<void(ChatRoomData&)> ServerDisconnectedEvent;
    Event<void(ChatRoomData&)> ChatMessageEvent;
    Event<void(ChatUserDef&)> ChatUserJoinedEvent;
    Event<void(ChatUserDef&)> ChatUserLeftEvent;
    Event<void(const std::vector<Ref<ChatRoomDef>>&)> ChatRoomListUpdatedEvent;
};

}
