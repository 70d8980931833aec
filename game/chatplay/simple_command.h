#pragma once

#include "game/chatplay/twitch_plays_command.h"

namespace game
{

// A chat command with at most one argument, a number or a name.
class SimpleCommand : public TwitchPlaysCommand
{
public:
    SimpleCommand(TwitchPlaysHandler& handler, std::string_view userName, std::vector<std::string> words);
    bool Execute() override;

private:
    bool Focus();
    bool SwapIn();
    bool GoToNextArea();
    bool Click();
    bool PickUp();
    bool UseItem();
    bool ListInventory();
    bool PressButton();
};

}
