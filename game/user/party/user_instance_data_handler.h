#pragma once

#include "game/app/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"
#include "game/user/forward.h"

namespace game
{

class UserInstanceDataHandler : public UserDataHandler
{
public:
    UserInstanceDataHandler(UserData& user, QuellaneGameInstance& party);
    QuellaneGameInstance& GameInstance() const;
};

}
