/*
 * Shows and hides the signs of saving in the foreground party's interface and opens boxes when
 * saving fails. The indicators go through ForegroundUI and are quietly skipped when no party or
 * screen is there, while the boxes appear regardless. WhyRefused words the boxes about failed
 * saves, putting a reason given by the server before the general advice about the network.
 */
#include "game/user/account/save_notices.h"

#include "base/text.h"
#include "engine/network/request_boxes.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/hud/ui_controller.h"
#include "game/server/server_requests.h"

namespace game
{

namespace
{

// With what the server says, whose disk may be full.
std::string WhyRefused(std::string_view otherwise)
{
    constexpr std::string_view refused = "Failure_Reason: ";
    const std::string& failure = ServerRequests::Instance().SystemFailMessage();
    // The prefix is cut off and the rest follows the general sentence, so "Failure_Reason: Disk
    // full" ends in "Disk full". A message without the prefix, even an empty one, yields the
    // caller's text.
    return failure.starts_with(refused) ? base::Concat(Text("save_refused"_sym, "Your progress can't be saved."), " ",
                                              std::string_view(failure).substr(refused.size()))
                                        : std::string(otherwise);
}

UIController* ForegroundUI()
{
    // Looked up anew for each call, since another party may have come to the foreground between
    // showing and hiding.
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

void SaveNotices::ShowConnectionProblem(QuellaneGameInstance* party)
{
    if (!ServerRequests::Instance().IsServerClosed()) // else another box has told so
        GameDialogs::Instance().ShowPrettyMessageBox(
            WhyRefused(Text("QUELLANEGAMEINSTANCE_THERE_WAS_TEXT"_sym,
                "There was a problem connecting with the server. Please check your network connection to avoid "
                "losing any further progress.")),
            "", "Ok");
    // Outside the condition above: the indicator appears even when the server is closed and the
    // box is left out.
    if (UIController* const ui = ForegroundUI())
        ui->ShowConnectionFailedIndicator(party);
}

void SaveNotices::HideConnectionProblem()
{
    if (UIController* const ui = ForegroundUI())
        ui->HideConnectionFailedIndicator();
}

void SaveNotices::TellClosed()
{
    // Checked by the box's name, so that no second message is laid over an open one.
    if (!engine::DialogManager::Instance().IsOpen("MessageBox"_sym)) // the refused call may have said so
        engine::RequestBoxes::Instance().ShowMessage(
            {.Text = ServerRequests::Instance().ClosedMessage(), .CloseText = engine::ServerRequestsBase::OKString});
}

void SaveNotices::OfferSupport()
{
    GameDialogs::Instance().ShowPrettyMessageBox(
        WhyRefused(Text("USERINSTANCERESETHANDLER_UNABLE_TO_TEXT"_sym,
            "Unable to reach the server to save your progress. Please check your internet, reload the game and try "
            "again. If the problem persists you may open a support ticket.")),
        Text("USERINSTANCERESETHANDLER_OPEN_SUPPORT_TEXT"_sym, "Open Support"), Text("CLOSE_TEXT"_sym, "Close"),
        [](bool opensSupport) {
            // Closing the box needs no further step.
            if (opensSupport)
                Game::Instance().OpenSupportURL();
        });
}

}
