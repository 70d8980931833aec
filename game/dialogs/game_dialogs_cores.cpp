/*
 * Opens the dialogs of the Tikkor automation feature by handing each one's arguments to OpenDialog
 * and returning the dialog to the caller. The layout dialog goes on the DialogsOver layer, the
 * other three on Dialogs.
 */
#include "game/dialogs/automation/settings/tikkor_auto_config_dialog.h"
#include "game/dialogs/automation/tikkor_layout_manager_dialog.h"
#include "game/dialogs/automation/tikkor_shop_dialog.h"
#include "game/dialogs/automation/tikkor_shop_preview_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/open_dialog.h"

namespace game
{

using engine::UseLayer;

TikkorAutoConfigDialog& GameDialogs::ShowTikkorAutoDialog(OstvarsGameController* controller, std::int32_t coreID)
{
    return OpenDialog<TikkorAutoConfigDialog>(UseLayer::Dialogs, controller, coreID);
}

TikkorLayoutManagerDialog& GameDialogs::ShowTikkorSaveLoadLayoutDialog(
    TikkorLayoutManagerMode mode, std::int32_t coreID)
{
    return OpenDialog<TikkorLayoutManagerDialog>(UseLayer::DialogsOver, mode, coreID);
}

TikkorShopDialog& GameDialogs::ShowTikkorShopDialog(OstvarsGameController* controller)
{
    return OpenDialog<TikkorShopDialog>(UseLayer::Dialogs, controller);
}

// The controller parameter is unnamed and unused: the preview works from the core alone.
TikkorShopPreviewDialog& GameDialogs::ShowTikkorShopPreviewDialog(OstvarsGameController*, TikkorCoreDef& core)
{
    return OpenDialog<TikkorShopPreviewDialog>(UseLayer::Dialogs, core);
}

}
