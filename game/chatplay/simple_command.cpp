/*
 * Carries out the short chat commands through a table from the first word to a method. Each method
 * checks its own argument, acts on the game, and returns false if nothing could be done. Methods
 * that use an argument also raise lastWord, which decides how much of the message ToString shows.
 */
#include "game/chatplay/simple_command.h"

#include "base/text.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/chatplay/chest_command.h"
#include "game/chatplay/inventory_data_handler.h"
#include "game/chatplay/twitch_command_parser.h"
#include "game/chatplay/twitch_plays_active_button_manager.h"
#include "game/chatplay/twitch_plays_handler.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/user/account/user_buff_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/visuals/drops/goober_manager.h"

#include <map>

namespace game
{

SimpleCommand::SimpleCommand(TwitchPlaysHandler& handler, std::string_view userName, std::vector<std::string> given)
    : TwitchPlaysCommand(handler, userName, std::move(given))
{
}

bool SimpleCommand::Execute()
{
    // Each word that the parser's table gives to SimpleCommand needs an entry here too, since at()
    // throws for a missing one.
    static const std::map<std::string_view, bool (SimpleCommand::*)()> actions{
        {"button", &SimpleCommand::PressButton},
        {"c", &SimpleCommand::Click},
        {"click", &SimpleCommand::Click},
        {"collectgoobers", &SimpleCommand::PickUp},
        {"focus", &SimpleCommand::Focus},
        {"go", &SimpleCommand::GoToNextArea},
        {"inventory", &SimpleCommand::ListInventory},
        {"nextarea", &SimpleCommand::GoToNextArea},
        {"pickup", &SimpleCommand::PickUp},
        {"swapin", &SimpleCommand::SwapIn},
        {"use", &SimpleCommand::UseItem},
        {"useinventory", &SimpleCommand::UseItem},
    };
    return (this->*actions.at(Word(0)))();
}

bool SimpleCommand::Focus()
{
    const Hero* const hero = FindHero(Word(Word(1) == "to" ? 2 : 1));
    if (!hero)
        return false;
    ScrollTo(*hero);
    lastWord = 1;
    return true;
}

bool SimpleCommand::SwapIn()
{
    // A number is taken as the id, other text as a name. Unlike FindHero, this also accepts a hero
    // who has another controller or none, as long as he is owned and not seated yet.
    const std::int32_t id = Number(1).value_or(handler.Parser().GetHeroIDFromName(Word(1)));
    Hero* const hero = id > 0 ? UserData::Instance().HeroHandler().GetHeroByID(id) : nullptr;
    if (!hero || !hero->Owned || IsSeated(*hero))
        return false;
    Controller().GameInstance().HeroHandler().SwapInHero(*hero, false);
    lastWord = 1;
    return true;
}

bool SimpleCommand::GoToNextArea()
{
    const AreaLevel* const level = Controller().GetArea().GetAreaLevel();
    // The area must have a level and its quest must be finished before the party may move on.
    if (!level || level->QuestRemaining() > 0)
        return false;
    Controller().GetArea().GotoNextArea(true);
    return true;
}

bool SimpleCommand::Click()
{
    const auto count = Number(1);
    // Without a number it is one click; 50000 is cut to MostAtOnce, 10000.
    Controller().GetArea().QueueClicks(std::min(count.value_or(1), MostAtOnce));
    // Must stay 0 when no number was given: ToString takes lastWord + 1 words, and there may be
    // just one.
    lastWord = count ? 1 : 0;
    return true;
}

bool SimpleCommand::PickUp()
{
    Controller().GetGooberManager().PickupAllActiveGoobers();
    return true;
}

// The gems have no number: the first item behind them is 1.
bool SimpleCommand::UseItem()
{
    const std::vector<InventoryItemData>& items = handler.Inventory().Inventory();
    const bool hasGems = !items.empty() && items.front().Type == InventoryItemType::Gem;
    const std::int32_t number = Number(1).value_or(0);
    // With gems in front, number 1 is index 1; without them it is index 0. The max keeps a 0 or
    // negative number from wrapping around in the unsigned type before the next line refuses it.
    const std::size_t index = std::size_t(std::max(number, 1)) - (hasGems ? 0 : 1);
    if (number < 1 || index >= items.size())
        return false;
    // A copy, because using the item can bring an inventory update that erases from the vector or
    // makes it grow, and a reference would then dangle.
    const InventoryItemData item = items[index];
    lastWord = 1;
    // The inner command runs at once, without the queue; the stream is told of this command, not
    // of that one.
    if (item.Type == InventoryItemType::Chest)
        New<ChestCommand>(handler, "", std::vector<std::string>{"open", base::Concat(item.ChestDef->ID)})->Execute();
    else if (item.Type == InventoryItemType::Buff)
        UserData::Instance().BuffHandler().UserActivateBuff(Controller(), item.BuffDef->ID, true, 1, true);
    else
        return false;
    return true;
}

bool SimpleCommand::ListInventory()
{
    handler.Inventory().WriteInventoryJSON();
    return true;
}

bool SimpleCommand::PressButton()
{
    lastWord = 1;
    // Number(1) has a value here, because the parser makes "button" commands only from a positive
    // number. Viewers count from 1 and ForwardClick from 0, so "!3" presses index 2.
    handler.ButtonManager().ForwardClick(*Number(1) - 1);
    return true;
}

}
