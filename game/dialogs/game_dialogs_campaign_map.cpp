#include "game/dialogs/campaign_map/campaign_map_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/open_dialog.h"

namespace game
{

using engine::UseLayer;

CampaignMapDialog& GameDialogs::ShowCampaignMapDialog(OstvarsGameController* controller,
    UserInstanceObjectiveHandler* objectives, Callback<void()> onClose, bool allowClose, bool)
{
    return OpenDialog<CampaignMapDialog>(UseLayer::Dialogs, controller, *objectives, std::move(onClose), allowClose);
}

void GameDialogs::HideCampaignMap()
{
    HideDialog<CampaignMapDialog>();
}

}
