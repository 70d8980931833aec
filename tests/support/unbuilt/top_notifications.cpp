/*
 * Fetches the top bar's notice stack from the shared account under its own key. It is given the
 * active party's controller, so a party must be active.
 */
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/hud/notices/top_notification_stack_display.h"
#include "game/hud/topbar/top_bar.h"
#include "tests/support/unbuilt/account.h"

namespace game
{

UNBUILT TopNotificationStackDisplay& TopBar::NotificationDisplay()
{
    return UnbuiltAccount::Instance().Part<TopNotificationStackDisplay>(
        "notices"_sym, *Game::Instance().ActiveValdrunsInstance()->Controller());
}

}
