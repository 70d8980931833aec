#pragma once

#include "game/chatplay/twitch_plays_command.h"

namespace game
{

// "ultimate nobel", or "ultimate 2" for the second hero of the formation who has one, by seats.
class UltimateCommand : public TwitchPlaysCommand
{
public:
    UltimateCommand(TwitchPlaysHandler& handler, std::string_view userName, std::vector<std::string> words);
    bool Execute() override;

private:
    Hero* HeroAtPosition() const;

    std::int32_t position = 0; // 0: the hero is named
    Hero* hero = nullptr; // or none
};

}
