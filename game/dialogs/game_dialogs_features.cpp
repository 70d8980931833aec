#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/dialogs/features/emergence_dialog.h"
#include "game/dialogs/features/potion_manager_dialog.h"
#include "game/dialogs/features/soft_reset_warning_dialog.h"
#include "game/dialogs/features/specialization_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/open_dialog.h"

namespace game
{

using engine::UseLayer;

EmergenceDialog& GameDialogs::ShowEmergenceDialog(SpecialEventHandler& event)
{
    return OpenDialog<EmergenceDialog>(UseLayer::Dialogs, event);
}

PotionManagerDialog& GameDialogs::ShowPotionManagerDialog()
{
    return OpenDialog<PotionManagerDialog>(UseLayer::Dialogs);
}

engine::Dialog* GameDialogs::ShowSpecializationDialog(OstvarsGameController* controller,
    std::span<UpgradeDef* const> choices, UpgradeDef*, Callback<void(UpgradeDef*)> selected)
{
    if (controller->GameInstance().InOfflineMode())
        return nullptr;
    std::vector<UpgradeDef*> valid;
    std::ranges::copy_if(choices, std::back_inserter(valid),
        [&](const UpgradeDef* choice) { return choice->IsValidSpecialization(*controller); });
    return &OpenDialog<SpecializationDialog>(UseLayer::Dialogs, valid, std::move(selected), controller);
}

engine::Dialog& GameDialogs::ShowSoftResetWarningBox(
    OstvarsGameController* controller, ResetInfo& info, Callback<void(bool)> answered, bool forceComplete)
{
    return OpenDialog<SoftResetWarningDialog>(
        UseLayer::Dialogs, controller->GameInstance(), info, std::move(answered), forceComplete);
}

void GameDialogs::HideSoftResetWarningBox()
{
    HideDialog<SoftResetWarningDialog>();
}

}
