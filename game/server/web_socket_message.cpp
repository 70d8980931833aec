/*
 * Carries a chat message between JSON and typed members; GetJSONFields writes the four common
 * values last, over fields of the same name.
 */
#include "game/server/web_socket_message.h"

#include "engine/foundation/safe_read.h"

namespace game
{

WebSocketMessage::WebSocketMessage(const Json& record)
{
    // Anything but a dictionary leaves the defaults, with both IDs -1.
    if (!record.AsDictionary())
        return;
    fields = record;
    MessageID = SafeRead::Int(record, "message_id"_sym, MessageID);
    Type = SafeRead::GetString(record, "type"_sym);
    UserID = SafeRead::Int(record, "user_id"_sym, UserID);
}

Json WebSocketMessage::GetJSONFields() const
{
    Json all = fields;
    all.Set("message_id"_sym, MessageID);
    all.Set("type"_sym, Type);
    all.Set("user_id"_sym, UserID);
    all.Set("hash"_sym, Hash);
    return all;
}

}
