/*
 * Opens the patron shop, as a dialog or, on consoles, as a page of the modal menu, and can lead
 * straight to one item in it.
 */
#include "engine/foundation/engine_settings.h"
#include "game/console/menu/console_modal_menu_dialog.h"
#include "game/console/panels/patrons/console_modal_patron_panel.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/open_dialog.h"
#include "game/dialogs/patrons/patron_dialog.h"

namespace game
{

engine::Dialog& GameDialogs::ShowPatronDialog(OstvarsGameController* controller)
{
    if (engine::IsConsole())
        return ShowConsoleModalMenuDialog(controller, ConsoleMenuMode::Patrons);
    return OpenDialog<PatronDialog>(engine::UseLayer::Dialogs, controller);
}

void GameDialogs::ShowPatronShopItem(OstvarsGameController* controller, PatronShopItemDef& item)
{
    engine::Dialog& opened = ShowPatronDialog(controller);
    // ShowPatronDialog returns one of two types, so when this cast fails the static_cast below is
    // valid. On the menu, the item is shown only if Patrons is really the current mode.
    if (auto* const dialog = dynamic_cast<PatronDialog*>(&opened))
        dialog->GoToPatronShopItem(item);
    else if (auto& menu = static_cast<ConsoleModalMenuDialog&>(opened); menu.CurrentMode() == ConsoleMenuMode::Patrons)
        static_cast<ConsoleModalPatronPanel&>(menu.GetPanel(ConsoleMenuMode::Patrons)).ShowShopItem(item);
}

}
