/*
 * Turns a chat line into a command object, or into nothing if it isn't one. Parse strips the
 * marks, lowers the case, splits the text into words and looks up the first word in a table of
 * makers; the command's constructor then reads the rest. Commands come back here to turn names
 * into ids, through two indexes that are built at the first lookup and kept from then on.
 */
#include "game/chatplay/twitch_command_parser.h"

#include "base/number.h"
#include "base/text.h"
#include "game/chatplay/chest_command.h"
#include "game/chatplay/level_command.h"
#include "game/chatplay/move_command.h"
#include "game/chatplay/simple_command.h"
#include "game/chatplay/twitch_plays_handler.h"
#include "game/chatplay/ultimate_command.h"
#include "game/chatplay/vote_command.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/ostvars_game_data_set.h"

#include <map>

namespace game
{

namespace
{

using Maker = Ref<TwitchPlaysCommand> (*)(TwitchPlaysHandler&, std::string_view user, std::vector<std::string> words);

// Gives every command class the same function type, so that the table can hold them; a
// constructor's address can't be taken.
template <class T>
Ref<TwitchPlaysCommand> Make(TwitchPlaysHandler& handler, std::string_view user, std::vector<std::string> words)
{
    return New<T>(handler, user, std::move(words));
}

// Short and long words share a maker. A word given to SimpleCommand also needs a method in that
// class's own table.
const std::map<std::string_view, Maker> commands{
    {"b", Make<ChestCommand>},
    {"button", Make<SimpleCommand>},
    {"buy", Make<ChestCommand>},
    {"buychest", Make<ChestCommand>},
    {"c", Make<SimpleCommand>},
    {"click", Make<SimpleCommand>},
    {"collectgoobers", Make<SimpleCommand>},
    {"focus", Make<SimpleCommand>},
    {"go", Make<SimpleCommand>},
    {"inventory", Make<SimpleCommand>},
    {"l", Make<LevelCommand>},
    {"level", Make<LevelCommand>},
    {"m", Make<MoveCommand>},
    {"move", Make<MoveCommand>},
    {"nextarea", Make<SimpleCommand>},
    {"o", Make<ChestCommand>},
    {"open", Make<ChestCommand>},
    {"openchest", Make<ChestCommand>},
    {"pickup", Make<SimpleCommand>},
    {"swapin", Make<SimpleCommand>},
    {"u", Make<UltimateCommand>},
    {"ultimate", Make<UltimateCommand>},
    {"use", Make<SimpleCommand>},
    {"useinventory", Make<SimpleCommand>},
    {"v", Make<VoteCommand>},
    {"vote", Make<VoteCommand>},
};

}

Ref<TwitchPlaysCommand> TwitchCommandParser::Parse(std::string_view message, std::string_view userName) const
{
    if (!message.starts_with('!'))
        return nullptr;
    // Extra marks are dropped as well. For a message of marks alone the search gives npos, min
    // cuts it to the length, and no words remain.
    message.remove_prefix(std::min(message.find_first_not_of('!'), message.size()));
    const std::string text = base::Replace(base::ToLower(message), "\t", " ");
    std::vector<std::string> words;
    for (const std::string_view word : base::Split(text, " "))
        if (!word.empty())
            words.emplace_back(word);
    if (words.empty())
        return nullptr;
    // A bare number stands for a button: "!3" becomes "button", "3". A typed "button" is refused,
    // because SimpleCommand relies on a valid number behind that word.
    if (WholeNumber(words.front()).value_or(0) > 0)
        words = {"button", words.front()};
    else if (words.front() == "button")
        return nullptr;
    const auto found = commands.find(words.front());
    // Votes are taken without a running game. All others need its controller, which their
    // constructors or Execute may use.
    const bool isVote = found != commands.end() && found->second == &Make<VoteCommand>;
    if (found == commands.end() || (!isVote && !parent.GameController()))
        return nullptr;
    return found->second(parent, userName, std::move(words));
}

std::int32_t TwitchCommandParser::GetHeroIDFromName(std::string_view name)
{
    if (!heroNames) {
        heroNames.emplace();
        for (const Ref<HeroDef>& hero : OstvarsGameDataSet::Instance().HeroDefines())
            heroNames->Add(base::ToLower(hero->Name()), hero->ID);
    }
    // Names are stored and looked up in lower case. An unknown or unclear beginning gives 0.
    return heroNames->Find(base::ToLower(name)).value_or(0);
}

std::int32_t TwitchCommandParser::GetChestTypeIDFromName(std::string_view name)
{
    if (chestNames.IsEmpty())
        for (const Ref<ChestTypeDef>& type : OstvarsGameDataSet::Instance().ChestTypeDefines()) {
            const std::string full(base::Trim(base::ToLower(type->Name)));
            // Each type goes in under two keys. Unlike with heroes, the text asked for must match
            // a whole key, not just its beginning.
            chestNames[full] = type->ID;
            chestNames[base::Replace(full, " chest", "")] = type->ID;
        }
    return chestNames.Get(base::ToLower(name));
}

std::optional<std::int32_t> TwitchCommandParser::WholeNumber(std::string_view text)
{
    const auto number = base::ParseInteger(text);
    // Catches numbers that don't survive the narrowing: 3000000000 would turn into -1294967296, so
    // it gives nothing.
    if (!number || *number != std::int32_t(*number))
        return {};
    return std::int32_t(*number);
}

}
