/*
 * Opens the campaign map and the dialogs around it. The map is closed and opened anew at each
 * call, while the others go straight to OpenDialog; the list of adventures has a class of its own
 * on consoles.
 */
#include "engine/foundation/engine_settings.h"
#include "game/console/panels/adventure/console_location_adventures_dialog.h"
#include "game/dialogs/adventure/adventure_details_dialog.h"
#include "game/dialogs/campaign_map/campaign_map_dialog.h"
#include "game/dialogs/campaign_map/location_adventures_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/open_dialog.h"
#include "game/dialogs/timegate/time_gate_dialog2.h"

namespace game
{

using engine::UseLayer;

// objectives is a pointer but is dereferenced below, so it must not be null.
CampaignMapDialog& GameDialogs::ShowCampaignMapDialog(OstvarsGameController* controller,
    UserInstanceObjectiveHandler* objectives, Callback<void()> onClose, bool allowClose, bool showTimeGate)
{
    HideCampaignMap(); // the party may have been reloaded while the map was open
    return OpenDialog<CampaignMapDialog>(
        UseLayer::Dialogs, controller, *objectives, std::move(onClose), allowClose, showTimeGate);
}

void GameDialogs::HideCampaignMap()
{
    // Finds the maps by name and not by type, so the compiler won't notice if this name no longer
    // fits. The loop covers several open maps as well as none.
    for (engine::Dialog* const open : engine::DialogManager::Instance().GetAllActiveDialogs("CampaignMapDialog"_sym))
        open->Hide();
}

LocationAdventuresDialog& GameDialogs::ShowLocationAdventuresDialog(
    QuellaneGameInstance& party, LocationDef* location, std::vector<AdventureDef*> adventures, bool showScroll)
{
    // The console dialog has to remain a LocationAdventuresDialog, as it is returned as one.
    if (engine::IsConsole())
        return OpenDialog<ConsoleLocationAdventuresDialog>(UseLayer::Dialogs, party, location, adventures, showScroll);
    return OpenDialog<LocationAdventuresDialog>(UseLayer::Dialogs, party, location, adventures, showScroll);
}

AdventureDetailsDialog& GameDialogs::ShowAdventureDetailsDialog(OstvarsGameController* controller)
{
    return OpenDialog<AdventureDetailsDialog>(UseLayer::Dialogs, controller);
}

TimeGateDialog2& GameDialogs::ShowTimeGateDialog(UserData& user, OstvarsGameController* controller)
{
    return OpenDialog<TimeGateDialog2>(UseLayer::Dialogs, user, controller);
}

}
