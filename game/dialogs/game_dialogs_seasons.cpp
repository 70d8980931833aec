/*
 * Opens and hides the seasons dialog and opens the message box for unlocking a tier early. The box
 * is given just the season's ID, and the dialog a flag for being opened on the campaign map.
 */
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/open_dialog.h"
#include "game/dialogs/seasons/seasons_dialog.h"
#include "game/dialogs/seasons/unlock_season_tier_early_message_box.h"

namespace game
{

SeasonsDialog& GameDialogs::ShowSeasonsDialog(bool isOpenOnCampaignMap)
{
    return OpenDialog<SeasonsDialog>(engine::UseLayer::Dialogs, isOpenOnCampaignMap);
}

void GameDialogs::HideSeasonsDialog()
{
    HideDialog<SeasonsDialog>();
}

UnlockSeasonTierEarlyMessageBox& GameDialogs::ShowUnlockSeasonTierEarlyMessageBox(std::int32_t seasonID)
{
    return OpenDialog<UnlockSeasonTierEarlyMessageBox>(engine::UseLayer::Dialogs, seasonID);
}

}
