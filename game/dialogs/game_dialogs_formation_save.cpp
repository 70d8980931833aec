/*
 * Opens the dialogs for saving, editing and picking formations. The save dialog can be opened in
 * two ways: the ordinary one goes through OpenDialog, while the automation one lets the caller
 * receive the chosen save through a callback. The other methods pass their arguments straight to
 * OpenDialog.
 */
#include "game/dialogs/formation_save/console_formation_dialog.h"
#include "game/dialogs/formation_save/formation_save_choose_feat_dialog.h"
#include "game/dialogs/formation_save/formation_save_dialog.h"
#include "game/dialogs/formation_save/formation_save_edit_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/open_dialog.h"

namespace game
{

using engine::UseLayer;

FormationSaveDialog& GameDialogs::ShowFormationSaveDialog(
    OstvarsGameController* controller, bool saveMode, std::int32_t defaultStar)
{
    return OpenDialog<FormationSaveDialog>(UseLayer::Dialogs, controller, saveMode, defaultStar);
}

// Chosen over the other overload by its arguments: a campaign ID and a callback here, a bool and a
// number there.
FormationSaveDialog& GameDialogs::ShowFormationSaveDialog(
    OstvarsGameController* controller, std::int32_t campaignID, Callback<void(FormationSaveV2Def&)> take)
{
    // This bypasses OpenDialog, since the dialog must be started with ShowFromAutomation. No layer
    // is named on this path.
    FormationSaveDialog& dialog = engine::DialogManager::Instance().GetDialog<FormationSaveDialog>();
    dialog.ShowFromAutomation(controller, campaignID, std::move(take));
    return dialog;
}

FormationSaveEditDialog& GameDialogs::ShowFormationSaveEditDialog(OstvarsGameController* controller,
    FormationSaveV2Def& save, Callback<void(const FormationSaveEditData&, bool changed)> confirmed)
{
    return OpenDialog<FormationSaveEditDialog>(UseLayer::Dialogs, controller, save, std::move(confirmed));
}

// The order differs from the other methods: the current feat comes after the callback.
FormationSaveChooseFeatDialog& GameDialogs::ShowFormationSaveChooseFeatDialog(std::int32_t heroID,
    std::span<std::int32_t const> hiddenFeats, Callback<void(HeroFeatDef*)> chosen, HeroFeatDef* current)
{
    return OpenDialog<FormationSaveChooseFeatDialog>(
        UseLayer::Dialogs, heroID, hiddenFeats, std::move(chosen), current);
}

ConsoleFormationDialog& GameDialogs::ShowConsoleFormationDialog(OstvarsGameController* controller)
{
    return OpenDialog<ConsoleFormationDialog>(UseLayer::Dialogs, controller);
}

}
