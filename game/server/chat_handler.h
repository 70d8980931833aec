#pragma once

#include "base/singleton.h"
#include "game/names.h"
#include "game/server/forward.h"

namespace game
{

// Never connects: its calls do nothing.
class ChatHandler : public base::Object, public base::Singleton<ChatHandler>
{
public:
    bool IsConnected() const; // never
    ChatRoomData* ActiveRoom() const; // none
    std::int32_t UserID = 0;
    bool IsAdminUser() const;
    bool IsUserMuted(std::int32_t userID) const;
    ChatRoomData* GetRoomByInstanceID(std::int32_t id) const;
    void Connect();
    void Disconnect();
    void Reconnect();
    void ChangeRoom(std::int32_t serverID, std::int32_t roomID, std::int32_t instanceID);
    void SendMessage(std::string_view, std::int32_t roomID);
    void ReportMessage(ChatMessageDef&);
    void LoadAvailableRooms();
    void RefreshServerList(Callback<void()>);
    void KickUser(std::int32_t userID);
    void BanUser(std::int32_t userID);
    void MuteUser(std::int32_t userID);
    void UnmuteUser(std::int32_t userID);
    Event<void(ChatRoomData&)> ChatRoomChangedEvent;
    Event<void(ChatRoomData&)> ServerDisconnectedEvent;
    Event<void(ChatRoomData&)> ChatMessageEvent;
    Event<void(ChatUserDef&)> ChatUserJoinedEvent;
    Event<void(ChatUserDef&)> ChatUserLeftEvent;
    Event<void(const std::vector<Ref<ChatRoomDef>>&)> ChatRoomListUpdatedEvent;
};

}
