/*
 * Opens the inventory and the dialog for choosing how many of an item to use. On consoles the
 * inventory is a page of the modal menu, so the method returns the common engine::Dialog.
 */
#include "engine/foundation/engine_settings.h"
#include "game/console/menu/console_modal_menu_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/inventory/inventory_dialog.h"
#include "game/dialogs/inventory/inventory_item_select_dialog.h"
#include "game/dialogs/open_dialog.h"

namespace game
{

using engine::UseLayer;

engine::Dialog& GameDialogs::ShowInventoryDialog(OstvarsGameController* controller)
{
    if (engine::IsConsole())
        return ShowConsoleModalMenuDialog(controller, ConsoleMenuMode::Inventory);
    return OpenDialog<InventoryDialog>(UseLayer::Dialogs, controller);
}

InventoryItemSelectDialog& GameDialogs::ShowInventoryItemSelectDialog(OstvarsGameController* controller,
    InventoryItemData data, std::optional<std::int32_t> startX, std::optional<std::int32_t> startY,
    Callback<void(std::int32_t count)> confirm, Callback<void()> cancel, std::int32_t sliderMaxForBuffs,
    std::int32_t sliderInitial)
{
    // data and both callbacks are moved on. startX and startY are optional, so a caller without a
    // position can leave them empty.
    return OpenDialog<InventoryItemSelectDialog>(UseLayer::Dialogs, controller, std::move(data), startX, startY,
        std::move(confirm), std::move(cancel), sliderMaxForBuffs, sliderInitial);
}

}
