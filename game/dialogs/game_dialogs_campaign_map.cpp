#include "game/dialogs/campaign_map/campaign_map_dialog.h"
#include "game/dialogs/campaign_map/location_adventures_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/open_dialog.h"

namespace game
{

using engine::UseLayer;

CampaignMapDialog& GameDialogs::ShowCampaignMapDialog(OstvarsGameController* controller,
    UserInstanceObjectiveHandler* objectives, Callback<void()> onClose, bool allowClose, bool showTimeGate)
{
    return OpenDialog<CampaignMapDialog>(
        UseLayer::Dialogs, controller, *objectives, std::move(onClose), allowClose, showTimeGate);
}

void GameDialogs::HideCampaignMap()
{
    HideDialog<CampaignMapDialog>();
}

LocationAdventuresDialog& GameDialogs::ShowLocationAdventuresDialog(
    QuellaneGameInstance& party, LocationDef* location, std::vector<AdventureDef*> adventures, bool showScroll)
{
    return OpenDialog<LocationAdventuresDialog>(UseLayer::Dialogs, party, location, adventures, showScroll);
}

}
