#pragma once

#include "game/chatplay/twitch_plays_command.h"

namespace game
{

// "move nobel 3", "move nobel to 3": places of the formation count from 1.
class MoveCommand : public TwitchPlaysCommand
{
public:
    MoveCommand(TwitchPlaysHandler& handler, std::string_view userName, std::vector<std::string> words);
    bool Execute() override;

private:
    Hero* hero = nullptr; // or none
    std::int32_t newSlot = 0; // 0: none
};

}
