/*
 * Opens the permissions dialog and the one about its risks. Both take the same controller, key and
 * callback, and both answer with a PermissionsDialogResult, so a caller can handle the two answers
 * in the same way.
 */
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/open_dialog.h"
#include "game/dialogs/permissions_dialog.h"
#include "game/dialogs/permissions_risks_dialog.h"

namespace game
{

using engine::UseLayer;

PermissionsDialog& GameDialogs::ShowPermissionsDialog(
    OstvarsGameController* controller, std::string_view key, Callback<void(PermissionsDialogResult)> answered)
{
    return OpenDialog<PermissionsDialog>(UseLayer::Dialogs, controller, key, std::move(answered));
}

PermissionsRisksDialog& GameDialogs::ShowPermissionsRisksDialog(
    OstvarsGameController* controller, std::string_view key, Callback<void(PermissionsDialogResult)> answered)
{
    return OpenDialog<PermissionsRisksDialog>(UseLayer::Dialogs, controller, key, std::move(answered));
}

}
