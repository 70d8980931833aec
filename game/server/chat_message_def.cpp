/*
 * Builds a chat line from a record and makes neutral copies of one. Fields whose key is missing
 * keep the defaults of the class, because these are passed as the fallback for reading.
 */
#include "game/server/chat_message_def.h"

#include "engine/core/util/utils_time.h"
#include "engine/foundation/safe_read.h"
#include "game/server/chat_room_data.h"

namespace game
{

namespace
{

// A colour that isn't one of the known names passes through unchanged, so the result is a hex
// value only if the input was.
std::string HexColorOf(const std::string& color)
{
    if (color == "green")
        return "#67FA05";
    if (color == "red")
        return "#FF0000";
    if (color == "purple")
        return "#FF3399";
    return color == "#0000FF" ? "#FFFFFF" : color; // blue can't be read on the dark background
}

}

ChatMessageDef::ChatMessageDef(const Json& record)
{
    ID = SafeRead::Int(record, "message_id"_sym, ID);
    RoomID = SafeRead::Int(record, "room_id"_sym, RoomID);
    UserID = SafeRead::Int(record, "user_id"_sym, UserID);
    CharacterID = SafeRead::Int(record, "character_id"_sym, CharacterID);
    Name = SafeRead::GetString(record, "name"_sym, Name);
    Message = SafeRead::GetString(record, "message"_sym);
    HexColor = HexColorOf(SafeRead::GetString(record, "color"_sym, HexColor));
    // The time of reading, not one taken from the record.
    Time = engine::Utils::NowTime();
    // Without a dictionary here, Properties stays an empty one and AdminLevel stays 0.
    if (!record["properties"_sym].AsDictionary())
        return;
    Properties = record["properties"_sym];
    AdminLevel = SafeRead::Int(Properties, "admin_level"_sym);
}

Ref<ChatMessageDef> ChatMessageDef::Copy() const
{
    // Takes over all fields first and then resets some; Sticky, IsLocalUser and Properties are
    // carried along.
    Ref<ChatMessageDef> copy = New<ChatMessageDef>(*this);
    copy->UserLinkOnly = copy->Bold = false;
    copy->Room = nullptr;
    copy->HexColor = "#FFFFFF";
    copy->ClickLink.clear();
    return copy;
}

}
