#include "game/user/account/save_notices.h"

#include "engine/core/text_defines.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/dialogs/game_dialogs.h"
#include "game/hud/ui_controller.h"

namespace game
{

namespace
{

UIController* ForegroundUI()
{
    const QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    return party && party->Screen() ? party->Screen()->GetUIController() : nullptr;
}

}

void SaveNotices::ShowSaving()
{
    if (UIController* const ui = ForegroundUI())
        ui->ShowSaveIndicator();
}

void SaveNotices::HideSaving()
{
    if (UIController* const ui = ForegroundUI())
        ui->HideSaveIndicator();
}

void SaveNotices::ShowConnectionProblem()
{
    GameDialogs::Instance().ShowPrettyMessageBox(
        engine::TextDefines::Instance().GetTextDefineByKey("QUELLANEGAMEINSTANCE_THERE_WAS_TEXT"_sym,
            "There was a problem connecting with the server. Please check your network connection to avoid losing any "
            "further progress."),
        "", "Ok");
    if (UIController* const ui = ForegroundUI())
        ui->ShowConnectionFailedIndicator(Game::Instance().ActiveValdrunsInstance());
}

void SaveNotices::HideConnectionProblem()
{
    if (UIController* const ui = ForegroundUI())
        ui->HideConnectionFailedIndicator();
}

}
