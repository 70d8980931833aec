/*
 * Opens the Tikkor dialogs for one core or for a party, and manages the upgrade tip. The dialogs
 * go through OpenDialog, whereas the tip is an object kept in GameDialogs and put on the dialog
 * layer by hand.
 */
#include "game/dialogs/automation/tikkor_dialog.h"
#include "game/dialogs/automation/tikkor_reset_warning_dialog.h"
#include "game/dialogs/automation/tikkor_trash_dialog.h"
#include "game/dialogs/automation/tikkor_upgrade_confirm_dialog.h"
#include "game/dialogs/automation/tikkor_upgrade_tip.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/open_dialog.h"

namespace game
{

// --- One core

TikkorDialog& GameDialogs::ShowTikkorDialog(OstvarsGameController* controller, std::int32_t coreID)
{
    return OpenDialog<TikkorDialog>(engine::UseLayer::Dialogs, controller, coreID);
}

// The callback is taken by value and moved on, so it isn't copied again.
TikkorTrashDialog& GameDialogs::ShowTikkorTrashDialog(
    TikkorPieceDef& piece, std::int32_t available, Callback<void(const Json&)> consumed)
{
    return OpenDialog<TikkorTrashDialog>(engine::UseLayer::Dialogs, piece, available, std::move(consumed));
}

TikkorUpgradeConfirmDialog& GameDialogs::ShowTikkorUpgradeConfirmDialog(
    TikkorPieceDef& piece, TikkorPieceDef& upgraded, std::int32_t cost, Callback<void(bool)> answer)
{
    return OpenDialog<TikkorUpgradeConfirmDialog>(engine::UseLayer::Dialogs, piece, upgraded, cost, std::move(answer));
}

void GameDialogs::ShowTikkorUpgradeTip(
    TikkorPieceDef& piece, TikkorPieceDef& upgraded, std::int32_t cost, float x, float y)
{
    // Made once and then reused, so later calls only refill it.
    if (!upgradeTip)
        upgradeTip = New<TikkorUpgradeTip>();
    // Filled before it is shown, so the pieces and cost of an earlier call don't appear.
    upgradeTip->InitTip(piece, upgraded, cost);
    // The layer is dereferenced unchecked and has to exist by now.
    upgradeTip->Show(*engine::DialogManager::Instance().GetDialogLayer(), {x, y});
}

void GameDialogs::HideTikkorUpgradeTip()
{
    // Null until a tip was first shown.
    if (upgradeTip)
        upgradeTip->RemoveFromParent();
}

// --- All parties and their cores

TikkorResetWarningDialog& GameDialogs::ShowTikkorResetWarningDialog(std::int32_t instanceID)
{
    return OpenDialog<TikkorResetWarningDialog>(engine::UseLayer::Dialogs, instanceID);
}

}
