#include "game/console/menu/console_modal_menu_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/open_dialog.h"
#include "game/dialogs/patrons/patron_dialog.h"

namespace game
{

engine::Dialog& GameDialogs::ShowPatronDialog(OstvarsGameController* controller)
{
    if (ConsoleModalMenuDialog::Has(ConsoleMenuMode::Patrons))
        return ShowConsoleModalMenuDialog(controller, ConsoleMenuMode::Patrons);
    return OpenDialog<PatronDialog>(engine::UseLayer::Dialogs, controller);
}

}
