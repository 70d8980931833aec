/*
 * Puts a yes-or-no question before the support page, and opens the page only on a yes.
 */
#include "game/dialogs/support_question.h"

#include "engine/app/game_user.h"
#include "game/app/game.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"

namespace game
{

void AskForSupport()
{
    // Without a link no tab would open, so the question would promise something false and is left
    // out.
    if (Game::Instance().GetGameUser().SupportLinkURL.empty())
        return Game::Instance().OpenSupportURL(); // tells that there is none
    const auto answered = [](bool ok) {
        if (ok)
            Game::Instance().OpenSupportURL();
    };
    GameDialogs::Instance().ShowPrettyMessageBox(
        game::Text("support_will_open_a_new_browser_tab"_sym, "Support will open a new browser tab"),
        game::Text("OK_TEXT"_sym, "Ok"), game::Text("CANCEL_TEXT"_sym, "Cancel"), answered, {.overLayer = true});
}

}
