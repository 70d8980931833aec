#pragma once

#include "game/names.h"
#include "game/user/account/user_data_handler.h"

namespace game
{

class UserABTestHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    bool InTestGroup(std::string_view test, std::string_view group);
};

}
