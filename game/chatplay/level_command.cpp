/*
 * Buys levels for a seated hero or for the click damage. The constructor reads the words and
 * settles the target and the amount; Execute later turns the amount into a number of levels,
 * checks its range and buys. Words that make no sense leave the defaults, so an unreadable amount
 * buys one level and an unknown hero makes Execute return false.
 */
#include "game/chatplay/level_command.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/chatplay/twitch_command_parser.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

LevelCommand::LevelCommand(TwitchPlaysHandler& handler, std::string_view userName, std::vector<std::string> given)
    : TwitchPlaysCommand(handler, userName, std::move(given))
{
    if (words.size() < 2)
        return;
    lastWord = 1;
    // Must be known before ReadAmount runs, which takes "upgrade" and "max" for heroes only.
    isClickDamage = Word(1) == "click" || Word(1) == "clickdmg";
    if (words.size() > 2)
        ReadAmount();
    if (isClickDamage)
        return;
    QuellaneGameInstance& party = Controller().GameInstance();
    hero = FindSeatedHero(Word(1));
    if (hero && !party.HeroHandler().CanPurchaseHero(hero->Def().ID, true))
        hero = nullptr;
    if (!hero || amount != Amount::ToUpgrade)
        return;
    const std::vector<UpgradeDef*> next = hero->GetNextUpgrades(party);
    // The distance is measured now, not in Execute: at level 37 with the next upgrade at 50,
    // levels becomes 13. With no upgrade left it is 0, which Execute refuses.
    levels = next.empty() ? 0 : next.front()->RequiredLevel - hero->Level();
}

void LevelCommand::ReadAmount()
{
    const std::size_t place = Word(2) == "to" && words.size() > 3 ? 3 : 2;
    std::string_view text = Word(place);
    if (place == 3)
        amount = Amount::Target;
    // Lets "x10" pass as 10. For a text of nothing but x the search gives npos, which min cuts to
    // the length.
    text.remove_prefix(std::min(text.find_first_not_of('x'), text.size()));
    if (const auto number = TwitchCommandParser::WholeNumber(text)) {
        levels = *number;
        lastWord = place;
    } else if (!isClickDamage && (text == "upgrade" || text == "upg"))
        amount = Amount::ToUpgrade;
    else if (!isClickDamage && text == "max")
        amount = Amount::Levels; // one
}

bool LevelCommand::Execute()
{
    if (isClickDamage)
        return LevelClickDamage();
    if (!hero || levels < 1)
        return false;
    // "to 100" at level 60 wants 40 levels; a target already reached gives 0 or less and is
    // refused.
    const std::int32_t before = hero->Level(), wanted = amount == Amount::Target ? levels - before : levels;
    if (wanted < 1 || wanted > MostAtOnce)
        return false;
    ScrollTo(*hero);
    hero->BulkLevelUp(Controller().GameInstance(), wanted, true, true, false);
    // A purchase that falls short of the wanted levels counts as failed and isn't listed for the
    // stream.
    return hero->Level() == before + wanted;
}

bool LevelCommand::LevelClickDamage() const
{
    const std::int32_t wanted = amount == Amount::Target ? levels - Controller().GameInstance().ClickLevel : levels;
    if (levels < 1 || wanted < 1 || wanted > MostAtOnce)
        return false;
    Controller().ActiveCampaign().BuyClickLevels(wanted);
    return true;
}

}
