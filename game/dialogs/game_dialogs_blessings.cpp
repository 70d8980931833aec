/*
 * Shows the blessings in the console menu or in a store dialog of their own, depending on the
 * platform.
 */
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/console/menu/console_modal_menu_dialog.h"
#include "game/dialogs/blessings/blessings_store_dialog.h"
#include "game/dialogs/game_dialogs.h"

namespace game
{

// An open dialog is reused.
engine::Dialog& GameDialogs::ShowBlessingsDialog(
    OstvarsGameController* controller, bool forceConvert, ResetCurrencyDef* toConvert)
{
    if (engine::IsConsole()) {
        ConsoleModalMenuDialog& menu = ShowConsoleModalMenuDialog(controller, ConsoleMenuMode::Blessings);
        // Without a currency there is nothing to convert, so the menu just opens.
        if (forceConvert && toConvert)
            menu.ForceConvert(*toConvert);
        return menu;
    }
    engine::DialogManager& dialogs = engine::DialogManager::Instance();
    auto* const open = dialogs.GetActiveDialog<BlessingsStoreDialog>();
    // A store that is already hiding is not reused.
    BlessingsStoreDialog& store = open && !open->IsHiding() ? *open : dialogs.GetDialog<BlessingsStoreDialog>();
    // Also runs for an open store, which thus takes over the new arguments.
    store.Show(controller, forceConvert, toConvert);
    return store;
}

}
