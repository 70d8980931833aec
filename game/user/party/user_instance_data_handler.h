#pragma once

#include "game/app/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"
#include "game/user/forward.h"

namespace game
{

// Base of the handlers that a party has. The party owns them for the whole run and calls their hooks, except Setup,
// InstanceActivated and InstanceDeactivated.
class UserInstanceDataHandler : public UserDataHandler
{
public:
    UserInstanceDataHandler(UserData& user, QuellaneGameInstance& party);
    QuellaneGameInstance& GameInstance() const { return party; }

private:
    QuellaneGameInstance& party;
};

}
