/*
 * Opens two dialogs for console play: the modal menu, which is taken up again if it is already
 * active, and the hero swap dialog, which goes through OpenDialog.
 */
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/console/menu/console_modal_menu_dialog.h"
#include "game/console/panels/heroes/console_swap_hero_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/open_dialog.h"

namespace game
{

ConsoleModalMenuDialog& GameDialogs::ShowConsoleModalMenuDialog(
    OstvarsGameController* controller, ConsoleMenuMode mode, Hero* hero)
{
    engine::DialogManager& dialogs = engine::DialogManager::Instance();
    auto* const open = dialogs.GetActiveDialog<ConsoleModalMenuDialog>();
    // A menu that is already hiding is not reused; the manager is asked for one instead.
    ConsoleModalMenuDialog& menu = open && !open->IsHiding() ? *open : dialogs.GetDialog<ConsoleModalMenuDialog>();
    // The controller is dereferenced here, so it must not be null; the hero pointer is passed on
    // unchecked.
    menu.Show(*controller, mode, hero);
    return menu;
}

ConsoleSwapHeroDialog& GameDialogs::ShowConsoleSwapHeroDialog(
    QuellaneGameInstance& party, std::int32_t seatID, Callback<void(Hero*)> swapped)
{
    return OpenDialog<ConsoleSwapHeroDialog>(engine::UseLayer::Dialogs, party, seatID, std::move(swapped));
}

}
