/*
 * Reads the description of a chat room from a record, with defaults for missing keys.
 */
#include "game/server/chat_room_def.h"

#include "engine/foundation/safe_read.h"

namespace game
{

ChatRoomDef::ChatRoomDef(const Json& record)
{
    RoomID = SafeRead::Int(record, "room_id"_sym, RoomID);
    Name = SafeRead::GetString(record, "name"_sym);
    CanJoin = SafeRead::Bool(record, "can_join"_sym, CanJoin);
    IsInstance = SafeRead::Bool(record, "is_instance"_sym, IsInstance);
    MaxUsers = SafeRead::Int(record, "max_users"_sym);
    // The second key counts only when the first is missing; the same goes for the instance id
    // below.
    UserCount = SafeRead::Int(record, "connected_users"_sym, SafeRead::Int(record, "user_count"_sym));
    InstanceID = SafeRead::Int(record, "instance_id"_sym, SafeRead::Int(record, "heavy_instance_id"_sym));
}

}
