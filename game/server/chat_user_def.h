#pragma once

#include "game/names.h"

namespace game
{

class ChatUserDef : public base::Object
{
public:
    std::int32_t ID = -1;
    std::string Name;
    std::string HexColor; // "#FFFFFF"
    std::uint32_t Color = 16777215;
    std::int32_t AdminLevel = 0;
    bool AlreadyJoined = false;
    std::vector<std::int32_t> MuteList;
};

}
