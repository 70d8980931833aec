/*
 * Opens a mixed set of feature dialogs, most of them by a plain call to OpenDialog. The soft reset
 * dialogs choose by platform: consoles get a page of the modal menu for the warning and a dialog
 * of their own for the reminder. Because the types differ, those methods return the common
 * engine::Dialog. HideSoftResetWarningBox undoes either form of the warning.
 */
#include "engine/foundation/engine_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/console/menu/console_modal_menu_dialog.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/dialogs/features/console_jukebox_dialog.h"
#include "game/dialogs/features/console_soft_reset_reminder_dialog.h"
#include "game/dialogs/features/custom_message_dialog.h"
#include "game/dialogs/features/debug_report_dialog.h"
#include "game/dialogs/features/emergence_dialog.h"
#include "game/dialogs/features/policy_dialog.h"
#include "game/dialogs/features/potion_manager_dialog.h"
#include "game/dialogs/features/soft_reset_warning_dialog.h"
#include "game/dialogs/features/specialization_dialog.h"
#include "game/dialogs/features/terms_of_service_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/open_dialog.h"

namespace game
{

using engine::UseLayer;

ConsoleJukeboxDialog& GameDialogs::ShowConsoleJukeboxDialog()
{
    return OpenDialog<ConsoleJukeboxDialog>(UseLayer::DialogsOver);
}

CustomMessageDialog& GameDialogs::ShowCustomMessageDialog(
    OstvarsGameController* controller, LayoutDef& layout, Callback<void()> onClose)
{
    return OpenDialog<CustomMessageDialog>(UseLayer::Dialogs, controller, layout, std::move(onClose));
}

DebugReportDialog& GameDialogs::ShowDebugReportDialog(Callback<void()> closed)
{
    return OpenDialog<DebugReportDialog>(UseLayer::Dialogs, std::move(closed));
}

EmergenceDialog& GameDialogs::ShowEmergenceDialog(SpecialEventHandler& event)
{
    return OpenDialog<EmergenceDialog>(UseLayer::Dialogs, event);
}

PolicyDialog& GameDialogs::ShowPolicyDialog()
{
    return OpenDialog<PolicyDialog>(UseLayer::DialogsOver);
}

PotionManagerDialog& GameDialogs::ShowPotionManagerDialog()
{
    return OpenDialog<PotionManagerDialog>(UseLayer::Dialogs);
}

// The one method here that may open nothing, which is why it returns a pointer: callers must check
// for null. The unnamed UpgradeDef parameter is not used.
engine::Dialog* GameDialogs::ShowSpecializationDialog(OstvarsGameController* controller,
    std::span<UpgradeDef* const> choices, UpgradeDef*, Callback<void(UpgradeDef*)> selected)
{
    // In offline mode no choice is offered, and selected is never called from here.
    if (controller->GameInstance().InOfflineMode())
        return nullptr;
    // Keeps the valid choices in their given order. If none is valid, the dialog is still opened,
    // with an empty list. The vector is local and ends with this call.
    std::vector<UpgradeDef*> valid;
    std::ranges::copy_if(choices, std::back_inserter(valid),
        [&](const UpgradeDef* choice) { return choice->IsValidSpecialization(*controller); });
    return &OpenDialog<SpecializationDialog>(UseLayer::Dialogs, valid, std::move(selected), controller);
}

engine::Dialog& GameDialogs::ShowSoftResetWarningBox(
    OstvarsGameController* controller, ResetInfo& info, Callback<void(bool)> answered, bool forceComplete)
{
    if (engine::IsConsole()) { // its page completes the adventure by itself
        // On this path neither info nor answered is passed on, so a caller must not wait for the
        // answer on consoles.
        ConsoleModalMenuDialog& menu = ShowConsoleModalMenuDialog(controller, ConsoleMenuMode::Adventure);
        // The menu must be showing its Adventure page request first; ForceComplete is then called
        // on that same menu.
        if (forceComplete)
            menu.ForceComplete();
        return menu;
    }
    return OpenDialog<SoftResetWarningDialog>(
        UseLayer::Dialogs, controller->GameInstance(), info, std::move(answered), forceComplete);
}

engine::Dialog& GameDialogs::ShowSoftResetReminderDialog(
    OstvarsGameController* controller, AdventureDef& adventure, Callback<void()> confirm)
{
    if (!engine::IsConsole())
        return OpenDialog<SoftResetReminderDialog>(UseLayer::Dialogs, *controller, adventure, std::move(confirm));
    // The modal menu is told to hide before the reminder opens, so the two do not compete for the
    // screen.
    HideDialog<ConsoleModalMenuDialog>();
    return OpenDialog<ConsoleSoftResetReminderDialog>(UseLayer::Dialogs, *controller, adventure, std::move(confirm));
}

TermsOfServiceDialog& GameDialogs::ShowTermsOfServiceDialog(Callback<void(bool)> accepted)
{
    return OpenDialog<TermsOfServiceDialog>(UseLayer::Dialogs, std::move(accepted));
}

// Asks for both dialogs to be hidden without testing the platform. The call names no page, so it
// hides the modal menu whatever page it is on.
void GameDialogs::HideSoftResetWarningBox()
{
    HideDialog<SoftResetWarningDialog>();
    HideDialog<ConsoleModalMenuDialog>(); // what consoles have in its place
}

}
