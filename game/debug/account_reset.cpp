/*
 * Asks for confirmation, bars saving and sends the reset request. A reply ends in a restart
 * message that keeps coming back, while an empty one allows saving again.
 */
#include "game/debug/account_reset.h"

#include "game/app/game_settings.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/server/server_requests.h"

namespace game
{

namespace
{

// Until the player does: this run has lost its account.
void AskForRestart()
{
    // Passes itself as the callback, so answering the box opens it again.
    GameDialogs::Instance().ShowPrettyMessageBox(
        Text("ALPHADIALOG_PLEASE_CLOSE_TEXT"_sym, "Please close and restart the game to activate reset account."),
        Text("OK_TEXT"_sym, "Ok"), "Sure", &AskForRestart);
}

void Answered(const Json& answer)
{
    if (answer.IsNothing())
        GameSettings::Instance().AllowSave = true; // the account is still played
    else
        AskForRestart();
}

void Confirmed(bool yes)
{
    if (!yes)
        return;
    // Barred before the request goes out, so that it already holds while the answer is pending.
    GameSettings::Instance().AllowSave = false;
    ServerRequests::Instance().ResetExternalIDLookup(&Answered);
}

}

void OfferAccountReset()
{
    GameDialogs::Instance().ShowPrettyMessageBox(
        Text("ALPHADIALOG_RESET_THIS_TEXT"_sym, "Reset this account? All Data will be unlinked!"), "Reset!",
        "Nevermind.", &Confirmed);
}

}
