/*
 * Finds the game instance through UnbuiltAccount: the active one and a lookup by any id both give
 * its Party.
 */
#include "game/app/game.h"

#include "engine/app/screen_controller.h"
#include "game/app/instance/quellane_game_instance.h"
#include "tests/support/unbuilt/account.h"

namespace game
{

UNBUILT void Game::Closing() { }
UNBUILT QuellaneGameInstance* Game::ActiveValdrunsInstance() const
{
    return UnbuiltAccount::Instance().Party;
}
UNBUILT QuellaneGameInstance* Game::GameInstanceById(std::int32_t)
{
    return UnbuiltAccount::Instance().Party;
}

}
