/*
 * Reads the chest's ID from the words at construction and acts on it in Execute.
 */
#pragma once

#include "game/chatplay/twitch_plays_command.h"
#include "game/defs/forward.h"

namespace game
{

// "buy gold chest", "open 2": one of them.
class ChestCommand : public TwitchPlaysCommand
{
public:
    ChestCommand(TwitchPlaysHandler& handler, std::string_view userName, std::vector<std::string> words);
    bool Execute() override;

private:
    bool Buy(ChestTypeDef& type) const;
    bool Open(ChestTypeDef& type) const;

    // Stays 0 if no chest was named.
    std::int32_t chestTypeID = 0;
};

}
