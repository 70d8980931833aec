#include "game/battle/heroes/hero.h"
#include "game/user/account/user_save_handler.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "tests/support/unbuilt/unbuilt.h"

// What the account's statistics ask when play begins.
namespace game
{

UNBUILT void UserSaveHandler::Log(std::string_view, bool) { }
UNBUILT bool UserInstanceHeroHandler::IsHeroSeated(const Hero& hero) const
{
    return !hero.Benched();
}
UNBUILT void UserInstanceStatHandler::StatChanged(Symbol) { }

}
