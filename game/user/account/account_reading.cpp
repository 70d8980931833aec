/*
 * Keeps the start count from its making and is latest while that is unchanged.
 */
#include "game/user/account/account_reading.h"

#include "game/app/game.h"

namespace game
{

AccountReading::AccountReading() : number(Game::Instance().GameStartCount()) { }

bool AccountReading::IsLatest() const
{
    return number == Game::Instance().GameStartCount();
}

}
