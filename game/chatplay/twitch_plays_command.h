#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/chatplay/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

// A viewer's command. Parsed when it is made, and carried out once, when its turn comes.
class TwitchPlaysCommand : public base::Object
{
public:
    // The first word is the command's.
    TwitchPlaysCommand(TwitchPlaysHandler& handler, std::string_view userName, std::vector<std::string> words);

    virtual bool Execute() = 0; // false: it couldn't be done
    std::string ToString() const; // for the stream: who it was, and the words that counted

protected:
    // More at a time would hold up the game, and nobody has gold for so many levels.
    static constexpr std::int32_t MostAtOnce = 10'000;

    std::string_view Word(std::size_t index) const { return index < words.size() ? words[index] : std::string_view(); }
    std::optional<std::int32_t> Number(std::size_t index) const;
    OstvarsGameController& Controller() const { return *controller; }
    UIController* Hud() const; // none while another party is on the screen
    Hero* FindHero(std::string_view idOrName) const; // a hero who plays in this party, or none
    Hero* FindSeatedHero(std::string_view idOrName) const; // or none
    bool IsSeated(const Hero&) const;
    void ScrollTo(const Hero&) const;

    TwitchPlaysHandler& handler;
    const std::vector<std::string> words;
    std::size_t lastWord = 0; // the last word that counted

private:
    const Weak<OstvarsGameController> controller; // a restart ends it, also while the command waits
    const std::string userName;
};

}
