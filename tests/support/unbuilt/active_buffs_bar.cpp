/*
 * Every TopBar shares one bar, made at the first call with the controller of the instance that is
 * active then.
 */
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/hud/topbar/active_buffs_bar2.h"
#include "game/hud/topbar/top_bar.h"
#include "tests/support/unbuilt/account.h"

// Boxes that nobody sees.
namespace game
{

UNBUILT ActiveBuffsBar2& TopBar::ActiveBuffBar()
{
    return UnbuiltAccount::Instance().Part<ActiveBuffsBar2>(
        "buffs"_sym, *Game::Instance().ActiveValdrunsInstance()->Controller());
}

}
