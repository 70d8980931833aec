/*
 * Brings a party to a halt and puts up the reset warning, checking the present state before each
 * step, so a repeated call neither pauses a paused controller again nor stacks a second warning.
 */
#include "game/user/features/forced_reset.h"

#include "engine/ui/dialogs/dialog_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/names.h"
#include "game/user/party/user_instance_reset_handler.h"

namespace game
{

void ForceReset(QuellaneGameInstance& party)
{
    if (!party.Controller()->Paused())
        party.Controller()->Pause();
    // On consoles the menu shows the offer.
    const engine::DialogManager& dialogs = engine::DialogManager::Instance();
    if (!dialogs.GetActiveDialog("SoftResetWarningDialog"_sym)
        && !dialogs.GetActiveDialog("ConsoleModalMenuDialog"_sym))
        party.ResetHandler().ShowSoftResetWarningDialog(true);
}

}
