/*
 * Offers a window's buttons to the chat: Open ends an earlier registration first, even if no chat
 * plays now, then stores the buttons before it registers the window with the button manager.
 */
#include "game/chatplay/twitch_plays_instrumented_window.h"

#include "engine/display/node/drawable.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/chatplay/twitch_plays_active_button_manager.h"
#include "game/chatplay/twitch_plays_handler.h"

namespace game
{

void TwitchPlaysInstrumentedWindow::Open(std::vector<Ref<engine::Drawable>> buttons)
{
    Close();
    TwitchPlaysHandler* const chat
        = GameSettings::Instance().IsTwitchPlays ? Game::Instance().GetTwitchPlaysHandler() : nullptr;
    if (!chat)
        return;
    TwitchButtons = std::move(buttons);
    chat->ButtonManager().RegisterWindow(*this);
}

}
