/*
 * Keeps who votes and for which option, counted from 0, between reading the command and carrying
 * it out.
 */
#pragma once

#include "game/chatplay/twitch_plays_command.h"

namespace game
{

// "vote 2", "vote yes".
class VoteCommand : public TwitchPlaysCommand
{
public:
    VoteCommand(TwitchPlaysHandler& handler, std::string_view userName, std::vector<std::string> words);
    bool Execute() override;

private:
    std::string voter;
    std::int32_t option = -1; // −1: none
};

}
