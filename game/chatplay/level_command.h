#pragma once

#include "game/chatplay/twitch_plays_command.h"

namespace game
{

// "level nobel 10", "level nobel to 100", "level nobel upgrade" for the levels up to the next one; "click" in place of
// a name buys levels of the click damage.
class LevelCommand : public TwitchPlaysCommand
{
public:
    LevelCommand(TwitchPlaysHandler& handler, std::string_view userName, std::vector<std::string> words);
    bool Execute() override;

private:
    void ReadAmount();
    bool LevelClickDamage() const;

    enum class Amount : std::uint8_t { Levels, Target, ToUpgrade };

    bool isClickDamage = false;
    Amount amount = Amount::Levels;
    std::int32_t levels = 1; // or the level to reach
    Hero* hero = nullptr; // or none
};

}
