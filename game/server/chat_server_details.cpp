/*
 * Keeps the record of one chat server and its rooms. The constructor reads what identifies the
 * server, and each later status goes through UpdateDetails, which makes a room the first time its
 * instance turns up and afterwards refreshes just its user count.
 */
#include "game/server/chat_server_details.h"

#include "engine/foundation/safe_read.h"
#include "game/server/chat_handler.h"
#include "game/server/chat_room_def.h"

namespace game
{

ChatServerDetails::ChatServerDetails(const Json& record)
    : ID(SafeRead::Int(record, "id"_sym)),
      Name(SafeRead::GetString(record, "name"_sym)),
      BaseAddress(SafeRead::GetString(record, "server_addess"_sym)) // the server spells it so
{
}

std::string ChatServerDetails::WebsocketAddress() const
{
    return "wss://" + BaseAddress + "/websocket/"; // messages carry the player's key
}

void ChatServerDetails::UpdateDetails(const ChatHandler& chat, const Json& status)
{
    // The present values are the fallbacks, so a status without them keeps the last known totals.
    TotalCurrentConnections = SafeRead::Int(status, "total_connections"_sym, TotalCurrentConnections);
    MaxConnections = SafeRead::Int(status, "max_connections"_sym, MaxConnections);
    for (const Json& record : status["rooms"_sym].Items()) {
        // For an unknown instance this puts an empty reference into Rooms, which the test below
        // then fills.
        Ref<ChatRoomDef>& room = Rooms[SafeRead::Int(record, "instance_id"_sym)];
        if (!room) {
            room = New<ChatRoomDef>(record);
            room->ServerID = ID;
        }
        // Both must match for a count to stay. Connected to instance 7 of server 3, room 7 of
        // server 4 is still updated.
        if (ID != chat.ConnectedServerID || room->InstanceID != chat.ConnectionRoomInstanceID)
            room->UserCount = SafeRead::Int(record, "connected_users"_sym);
    }
}

}
