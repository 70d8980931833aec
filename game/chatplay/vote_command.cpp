/*
 * Reads a viewer's choice from the chat and hands it to the running vote when executed.
 */
#include "game/chatplay/vote_command.h"

#include "game/chatplay/twitch_plays_handler.h"

namespace game
{

VoteCommand::VoteCommand(TwitchPlaysHandler& handler, std::string_view userName, std::vector<std::string> given)
    : TwitchPlaysCommand(handler, userName, std::move(given)),
      voter(userName)
{
    if (words.size() < 2)
        return;
    lastWord = 1;
    // Viewers count from 1, options from 0: "vote 2" gives 1. Zero and negative numbers become -1,
    // which Execute refuses.
    if (const auto number = Number(1))
        option = std::max(*number, 0) - 1;
    else if (Word(1) == "yes")
        option = 0;
    else if (Word(1) == "no")
        option = 1;
}

bool VoteCommand::Execute()
{
    if (voter.empty() || option < 0)
        return false;
    handler.CastVote(voter, option);
    return true;
}

}
