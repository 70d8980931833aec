#include "engine/ui/dialogs/dialog_manager.h"
#include "game/console/menu/console_modal_menu_dialog.h"
#include "game/dialogs/game_dialogs.h"

namespace game
{

ConsoleModalMenuDialog& GameDialogs::ShowConsoleModalMenuDialog(
    OstvarsGameController* controller, ConsoleMenuMode mode, Hero* hero)
{
    engine::DialogManager& dialogs = engine::DialogManager::Instance();
    auto* const open = dialogs.GetActiveDialog<ConsoleModalMenuDialog>();
    ConsoleModalMenuDialog& menu = open && !open->IsHiding() ? *open : dialogs.GetDialog<ConsoleModalMenuDialog>();
    menu.Show(*controller, mode, hero);
    return menu;
}

}
