#include "game/user/account/user_save_handler.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "tests/support/unbuilt/unbuilt.h"

// What the account's statistics ask when play begins.
namespace game
{

UNBUILT void UserSaveHandler::Log(std::string_view, bool) { }
UNBUILT void UserInstanceStatHandler::StatChanged(Symbol) { }

}
