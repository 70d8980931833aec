/*
 * Asks the menu for its controller on each call; the page keeps no copy.
 */
#include "game/console/menu/console_modal_panel.h"

#include "game/console/menu/console_modal_menu_dialog.h"

namespace game
{

OstvarsGameController& ConsoleModalPanel::Controller() const
{
    return menu.Controller();
}

}
