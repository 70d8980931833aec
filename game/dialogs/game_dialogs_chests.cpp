/*
 * Opens the dialogs for chests, their loot and the equipment collection. Most calls go straight to
 * OpenDialog; the dialog for opening chests is first looked for and, if open, given its new
 * content in place, so a second one doesn't cover it.
 */
#include "game/dialogs/chests/all_chest_results_dialog.h"
#include "game/dialogs/chests/chest_item_details.h"
#include "game/dialogs/chests/equipment_collection_dialog.h"
#include "game/dialogs/chests/multi_chest_open_dialog.h"
#include "game/dialogs/chests/open_chest_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/open_dialog.h"
#include "game/dialogs/package_deals/chest_pack_dialog.h"
#include "game/dialogs/shop/purchase_more_chests_dialog.h"
#include "game/user/account/user_analytics_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/features/chest_loot_details.h"

namespace game
{

using engine::UseLayer;

OpenChestDialog& GameDialogs::ShowOpenChestDialog(
    OstvarsGameController* controller, ChestLootList loot, const ChestItemDetails* chest)
{
    if (OpenChestDialog* const open = OpenChestDialog::FindOpen()) {
        // Cleared at each reuse, whatever the dialog was first opened for.
        open->ClosesWithShop = false;
        // Runs even without loot: the default is an empty list, which is then set like any other.
        open->SetInitialLoot(std::move(loot), {}, {}, {});
        open->TryQueuedActions();
        // Comes last, after the loot is set and the queued actions were tried. Called with a chest
        // alone, this sets empty loot and then selects that chest as if clicked in the sidebar.
        if (chest)
            open->SidebarChestClicked(*chest->Def, chest->Pack);
        return *open;
    }
    // A new dialog starts with either the chest or the loot. If both are given the chest decides,
    // and the loot isn't passed on.
    if (chest)
        return OpenDialog<OpenChestDialog>(UseLayer::Dialogs, controller, *chest);
    return OpenDialog<OpenChestDialog>(UseLayer::Dialogs, controller, std::move(loot));
}

ChestPackDialog& GameDialogs::ShowChestPackDialog(
    OstvarsGameController* controller, const ChestPack& pack, Callback<void(bool open, std::int32_t amount)> answered)
{
    return OpenDialog<ChestPackDialog>(UseLayer::Dialogs, controller, pack, std::move(answered));
}

MultiChestOpenDialog& GameDialogs::ShowMultiChestOpenDialog(OstvarsGameController* controller, ChestTypeDef& chest,
    std::int32_t amount, ChestLootList loot, Callback<void()> closed)
{
    return OpenDialog<MultiChestOpenDialog>(UseLayer::Dialogs, controller, chest, amount, loot, std::move(closed));
}

AllChestResultsDialog& GameDialogs::ShowAllChestResultDialog(OstvarsGameController* controller, ChestTypeDef& chest,
    bool isPack, Dictionary<AllChestResultsCategory, StackedLoot> loot, std::int32_t totalLoots,
    Callback<void()> closed, Callback<void(std::int32_t)> reopen, std::int32_t chestCount)
{
    // Both callbacks are moved, so they are empty or unspecified here afterwards.
    return OpenDialog<AllChestResultsDialog>(UseLayer::Dialogs, controller, chest, isPack, loot, totalLoots,
        std::move(closed), std::move(reopen), chestCount);
}

PurchaseMoreChestsDialog& GameDialogs::ShowPurchaseMoreChestsDialog(ChestTypeDef& chest)
{
    return OpenDialog<PurchaseMoreChestsDialog>(UseLayer::Dialogs, chest);
}

EquipmentCollectionDialog& GameDialogs::ShowHeroEquipment(OstvarsGameController* controller)
{
    EquipmentCollectionDialog& opened = OpenDialog<EquipmentCollectionDialog>(UseLayer::Dialogs, controller);
    // Sent at each call, after the dialog was opened; the reference is kept above so that it can
    // still be returned.
    UserData::Instance().AnalyticsHandler().SendCollectionsOpenedEvent();
    return opened;
}

}
