/*
 * Reads a chat user from a JSON record and turns the colour names it may contain into hex codes.
 */
#include "game/server/chat_user_def.h"

#include "engine/foundation/safe_read.h"

namespace game
{

namespace
{

// Pure blue becomes white. What isn't matched passes through unchanged, so "#12AB34" stays
// "#12AB34".
std::string HexColorOf(const std::string& color)
{
    if (color == "green")
        return "#67FA05";
    if (color == "red")
        return "#FF0000";
    return color == "#0000FF" ? "#FFFFFF" : color;
}

}

ChatUserDef::ChatUserDef(const Json& record)
{
    ID = SafeRead::Int(record, "user_id"_sym, ID);
    Name = SafeRead::GetString(record, "name"_sym);
    HexColor = HexColorOf(SafeRead::GetString(record, "color"_sym, HexColor));
    AdminLevel = SafeRead::Int(record, "admin_level"_sym);
    AlreadyJoined = SafeRead::Bool(record, "already_joined"_sym);
    if (record.Has("mute_list"_sym))
        MuteList = SafeRead::ListInt(record, "mute_list"_sym);
}

}
