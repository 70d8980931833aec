#pragma once

#include "game/user/account/user_data_handler.h"

namespace game
{

class UserCompletionHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;
};

}
