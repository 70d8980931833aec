/*
 * Takes comma-separated effect texts apart and builds texts for the player: lists, hero names and
 * messages without channel links. The functions keep no state of their own; the language and the
 * kind of console come from GameSettings. NameHeroes relies on GetListString for its list.
 */
#include "game/app/ostvars_utils.h"

#include "base/number.h"
#include "base/text.h"
#include "game/app/game_settings.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/descriptions/effect_description.h"
#include "game/game_text.h"

namespace game
{

namespace
{

// The game's channels, as texts of the server name them.
constexpr std::string_view liveChannel = "live.brw.example/brwgames";
constexpr std::string_view videoChannel = "video.brw.example/quellane";

}

std::string OstvarsUtils::EffectKey(std::string_view effect)
{
    // Without a comma, find gives npos and substr takes the whole text, so a bare key comes back
    // unchanged.
    return std::string(effect.substr(0, effect.find(',')));
}

std::optional<std::string_view> OstvarsUtils::FindEffectParam(std::string_view effect, std::int32_t index)
{
    const std::vector<std::string_view> parts = base::Split(effect, ",");
    // Part 0 is the key, so parameter 0 is part 1. An index of -1 would wrap round to the key,
    // which is why the sign is tested below.
    const std::size_t place = std::size_t(index) + 1;
    return index >= 0 && place < parts.size() ? std::optional(parts[place]) : std::nullopt;
}

std::string OstvarsUtils::GetKeyAndSetDescriptionParams(std::string_view effect, EffectDescription& description)
{
    const std::vector<std::string_view> parts = base::Split(effect, ",");
    // A part that is no whole number or doesn't fit 32 bits is skipped but keeps its number:
    // "key,5,x,7" sets param0 to 5 and param2 to 7.
    for (std::size_t i = 1; i < parts.size(); ++i)
        if (const auto value = base::ParseInteger(parts[i]); value && std::in_range<std::int32_t>(*value))
            description.AddData(Symbol(base::Concat("param", i - 1)), *value);
    return std::string(parts.front());
}

std::string OstvarsUtils::GetListString(std::span<const std::string> items, ListType type)
{
    const bool any = type == ListType::Or;
    if (items.empty())
        return {};
    if (items.size() == 1)
        return items.front();
    if (items.size() == 2)
        return base::Concat(items[0], " ", Text(any ? "list_or"_sym : "list_and"_sym), " ", items[1]);
    const bool chinese = GameSettings::Instance().Language() == GameLanguage::Chinese;
    const std::string ending = Text(any ? "list_or_ending"_sym : "list_ending"_sym);
    // From three items on, the last goes into the translated ending and the others are joined
    // before it.
    return base::Join(items.first(items.size() - 1), chinese ? "，" : ", ")
        + base::Replace(ending, "$(item)", items.back());
}

std::string OstvarsUtils::NameHeroes(std::span<Hero* const> heroes, const HeroText& one, const HeroText& several)
{
    std::vector<std::string> names;
    for (const Hero* const hero : heroes)
        names.push_back(hero->Def().Name());
    if (names.size() == 1)
        return Text(one.key, one.english, {{"$valdrunName", names.front()}});
    return Text(several.key, several.english, {{"$valdrunNameList", GetListString(names, ListType::And)}});
}

std::int32_t OstvarsUtils::GetGoldIconId(double gold)
{
    std::int32_t icon = 1260;
    // Adds one for each limit passed: 5e5 gold passes 1e3 and 1e5 and gives 1262. Exactly 1000
    // still gives 1260.
    for (const double more : {1e3, 1e5, 1e8, 1e11, 1e14})
        icon += gold > more;
    return icon;
}

std::string OstvarsUtils::SwitchSanitizeLinks(std::string_view text)
{
    if (!GameSettings::Instance().IsSwitch)
        return std::string(text);
    const std::string live = Text("switch_twitch_replacement"_sym, "BrwGames Twitch Channel");
    std::string clean = base::Replace(text, base::Concat("https://", liveChannel), live);
    clean = base::Replace(clean, liveChannel, live);
    clean = base::Replace(clean, base::Concat("(", videoChannel, ")"), "");
    return base::Replace(
        clean, base::Concat("www.", videoChannel), Text("switch_youtube_replacement"_sym, "Quellane YouTube Channel"));
}

}
