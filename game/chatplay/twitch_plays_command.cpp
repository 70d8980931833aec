/*
 * The shared base of chat commands: it holds the words, the viewer's name and the game they were
 * meant for, and offers lookups to the derived classes. A command takes the handler's controller
 * when it is made, so a later change of controller doesn't redirect one that waits. Derived
 * constructors read the words, Execute acts, and ToString then reports the part that was used.
 */
#include "game/chatplay/twitch_plays_command.h"

#include "base/text.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/chatplay/twitch_command_parser.h"
#include "game/chatplay/twitch_plays_handler.h"
#include "game/defs/heroes/hero_def.h"
#include "game/hud/bottombar/bottom_bar.h"
#include "game/hud/bottombar/hero_panel.h"
#include "game/hud/ui_controller.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

TwitchPlaysCommand::TwitchPlaysCommand(
    TwitchPlaysHandler& handler, std::string_view userName, std::vector<std::string> words)
    : handler(handler),
      words(std::move(words)),
      controller(handler.GameController()),
      userName(userName)
{
}

std::string TwitchPlaysCommand::ToString() const
{
    // "!level nobel 10 please" with lastWord at 2 is shown as "!level nobel 10". lastWord must
    // stay below the number of words, or first() would reach past their end.
    return base::Concat(userName, ": !", base::Join(std::span(words).first(lastWord + 1), " "));
}

std::optional<std::int32_t> TwitchPlaysCommand::Number(std::size_t index) const
{
    return TwitchCommandParser::WholeNumber(Word(index));
}

UIController* TwitchPlaysCommand::Hud() const
{
    return Controller().GameInstance().IsActiveInstance() ? Controller().GameScreen().GetUIController() : nullptr;
}

Hero* TwitchPlaysCommand::FindHero(std::string_view idOrName) const
{
    const auto id = TwitchCommandParser::WholeNumber(idOrName);
    // Text that reads as a number is taken as an id and not tried as a name.
    Hero* const hero
        = Controller().GetUserData().HeroHandler().GetHeroByID(id ? *id : handler.Parser().GetHeroIDFromName(idOrName));
    // The account's heroes may be in other parties, so only an owned one with this command's
    // controller counts.
    return hero && hero->Owned && hero->Controller() == &Controller() ? hero : nullptr;
}

Hero* TwitchPlaysCommand::FindSeatedHero(std::string_view idOrName) const
{
    Hero* const hero = FindHero(idOrName);
    return hero && IsSeated(*hero) ? hero : nullptr;
}

bool TwitchPlaysCommand::IsSeated(const Hero& hero) const
{
    return Controller().GameInstance().HeroHandler().IsHeroSeated(hero);
}

void TwitchPlaysCommand::ScrollTo(const Hero& hero) const
{
    // With another party on the screen there is no HUD to scroll, and the command goes on without
    // it.
    if (UIController* const hud = Hud())
        hud->GetBottomBar().GetHeroPanel().ScrollToItemIndex(hero.Def().SeatID);
}

}
