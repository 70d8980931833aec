/*
 * Hands the account to the base class and keeps the party.
 */
#include "game/user/party/user_instance_data_handler.h"

namespace game
{

UserInstanceDataHandler::UserInstanceDataHandler(UserData& user, QuellaneGameInstance& party)
    : UserDataHandler(user),
      party(party)
{
}

}
