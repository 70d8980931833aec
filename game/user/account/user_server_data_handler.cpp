/*
 * Turns one welcome-back gain into a flat Json event and passes it to ServerRequests in the same
 * call, without waiting for an answer.
 */
#include "game/user/account/user_server_data_handler.h"

#include "game/server/server_requests.h"

namespace game
{

void UserServerDataHandler::RecordWelcomeBackPlayHistory(std::int32_t partyID, Quad goldBefore, Quad goldAfter,
    double seconds, std::int32_t tokensBefore, std::int32_t tokensAfter, std::int32_t reportedTokens,
    std::int32_t eventID, std::int32_t startArea, std::int32_t endArea)
{
    Json event;
    event.Set("action"_sym, "record_welcome_back"_sym);
    // Gold is sent as text, while the seconds and token counts go out as numbers.
    event.Set("gold_before"_sym, goldBefore.ToString());
    event.Set("gold_after"_sym, goldAfter.ToString());
    event.Set("seconds"_sym, seconds);
    event.Set("area_before"_sym, startArea);
    event.Set("area_after"_sym, endArea);
    event.Set("game_instance"_sym, partyID);
    // An event ID of 0, the default, leaves out all four keys, so token counts passed without an
    // event are never sent.
    if (eventID > 0) {
        event.Set("event_id"_sym, eventID);
        event.Set("tokens_before"_sym, tokensBefore);
        event.Set("tokens_after"_sym, tokensAfter);
        event.Set("reported_tokens"_sym, reportedTokens);
    }
    ServerRequests::Instance().RecordEvent(event);
}

}
