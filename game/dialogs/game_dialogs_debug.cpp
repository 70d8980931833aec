/*
 * Opens the debugging and admin dialogs. The admin dialog is fetched from the DialogManager
 * directly, so that an active one can be refreshed in place, while the others hand their arguments
 * to OpenDialog on the Dialogs layer.
 */
#include "game/debug/admin_dialog.h"
#include "game/debug/alpha_dialog.h"
#include "game/debug/center_portrait_dialog.h"
#include "game/debug/change_hero_instance_dialog.h"
#include "game/debug/testing_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/open_dialog.h"

namespace game
{

using engine::UseLayer;

AdminDialog& GameDialogs::ShowAdminDialog()
{
    engine::DialogManager& dialogs = engine::DialogManager::Instance();
    AdminDialog* const open = dialogs.GetActiveDialog<AdminDialog>();
    // Reuse needs a dialog that is active and not hiding. In the other two cases, none active or
    // one on its way out, the manager supplies the dialog.
    AdminDialog& dialog = open && !open->IsHiding() ? *open : dialogs.GetDialog<AdminDialog>();
    dialog.Show(); // an open one shows the figures of now
    return dialog;
}

AlphaDialog& GameDialogs::ShowAlphaDialog(OstvarsGameController* controller, Game& game)
{
    return OpenDialog<AlphaDialog>(UseLayer::Dialogs, controller, game);
}

CenterPortraitDialog& GameDialogs::ShowCenterPortraitDialog(OstvarsGameController* controller)
{
    return OpenDialog<CenterPortraitDialog>(UseLayer::Dialogs, controller);
}

ChangeHeroInstanceDialog& GameDialogs::ShowChangeHeroInstanceDialog(
    Hero& hero, Callback<void(QuellaneGameInstance*)> chosen)
{
    // The callback is taken by value and moved on, so it must not be used after this call.
    return OpenDialog<ChangeHeroInstanceDialog>(UseLayer::Dialogs, hero, std::move(chosen));
}

TestingDialog& GameDialogs::ShowTestingDialog(OstvarsGameController* controller)
{
    return OpenDialog<TestingDialog>(UseLayer::Dialogs, controller);
}

}
