/*
 * Reads a hero's sheet from a record and answers questions about his stats by symbol. StatNames
 * sets one order for everything: ReadData fills the scores by it, StatsFromString finds them by
 * it, and TextOf takes the texts from the same position, so a stat must have the same place in all
 * these tables. The total has a name and texts but no stored scores. Ages are kept apart from the
 * scores and answer to "age".
 */
#include "game/defs/heroes/character_sheet_details.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/game_text.h"

namespace game
{

namespace
{

struct StatText {
    Symbol key;
    std::string_view english;
};

struct StatTexts {
    StatText name;
    StatText abbreviation;
};

// In the order of StatNames.
const StatTexts& TextsOf(std::ptrdiff_t stat)
{
    static const StatTexts all[] = {
        {{"strength"_sym, "Strength"}, {"ability_score_abbr_strength"_sym, "STR"}},
        {{"dexterity"_sym, "Dexterity"}, {"ability_score_abbr_dex"_sym, "DEX"}},
        {{"constitution"_sym, "Constitution"}, {"ability_score_abbr_constitution"_sym, "CON"}},
        {{"intelligence"_sym, "Intelligence"}, {"ability_score_abbr_intelligence"_sym, "INT"}},
        {{"wisdom"_sym, "Wisdom"}, {"ability_score_abbr_wisdom"_sym, "WIS"}},
        {{"charisma"_sym, "Charisma"}, {"ability_score_abbr_charisma"_sym, "CHA"}},
        {{"total_ability_score"_sym, "Total Ability Score"}, {"ability_score_abbr_total"_sym, "TOT"}},
    };
    return all[stat];
}

// The position among StatNames picks the texts, and the member pointer picks the full name or the
// abbreviation. "age" isn't among the names and gives the unknown text.
std::string TextOf(Symbol stat, StatText StatTexts::* which)
{
    const auto names = CharacterSheetDetails::StatNames();
    const auto found = std::ranges::find(names, stat);
    if (found == names.end())
        return "UNKNOWN STAT";
    const StatText& text = TextsOf(found - names.begin()).*which;
    return Text(text.key, text.english);
}

// A list, and a single value behind it.
std::vector<std::int32_t> ReadValues(const Json& data, Symbol listKey, Symbol singleKey)
{
    // A list of 20 and 30 with a single 40 becomes 20, 30, 40, so StatFromString answers 20.
    std::vector<std::int32_t> values = SafeRead::ListInt(data, listKey);
    if (data.Has(singleKey))
        values.push_back(SafeRead::Int(data, singleKey));
    return values;
}

}

void CharacterSheetDetails::ReadData(const Json& data)
{
    FullName = SafeRead::GetString(data, "full_name"_sym, FullName);
    Class = SafeRead::GetString(data, "class"_sym, Class);
    Race = SafeRead::GetString(data, "race"_sym, Race);
    Alignment = SafeRead::GetString(data, "alignment"_sym, Alignment);
    // Replaced on every read, while the scores stay as they are if the record has no
    // ability_scores.
    ages = ReadValues(data, "ages"_sym, "age"_sym);
    ageAlias = SafeRead::FindString(data, "age_alias"_sym);
    HideAbilityScores = SafeRead::Bool(data, "ability_scores_hidden"_sym);
    if (data.Has("ability_scores"_sym)) {
        static const Symbol lists[] = {"strs"_sym, "dexs"_sym, "cons"_sym, "ints"_sym, "wiss"_sym, "chas"_sym};
        for (std::size_t stat = 0; stat < scores.size(); ++stat)
            scores[stat] = ReadValues(data["ability_scores"_sym], lists[stat], StatNames()[stat]);
    }
    Backstory = SafeRead::GetString(data, "backstory"_sym);
}

std::int32_t CharacterSheetDetails::ClassCount() const
{
    // "Fighter/Wizard" gives 2. An empty class still counts as 1.
    return 1 + static_cast<std::int32_t>(std::ranges::count(Class, '/'));
}

const std::vector<std::int32_t>& CharacterSheetDetails::StatsFromString(Symbol stat) const
{
    if (base::EqualsIgnoringCase(stat.Text(), "age"))
        return ages;
    // Ends after the six scores, so total_ability_score gets the empty list although
    // IsAbilityScoreStat accepts it.
    for (std::size_t i = 0; i < scores.size(); ++i)
        if (base::EqualsIgnoringCase(stat.Text(), StatNames()[i].Text()))
            return scores[i];
    // Static, because the caller gets a reference that must outlive the call.
    static const std::vector<std::int32_t> none;
    return none;
}

std::int32_t CharacterSheetDetails::StatFromString(Symbol stat) const
{
    const std::vector<std::int32_t>& values = StatsFromString(stat);
    return values.empty() ? -1 : values.front();
}

std::span<const Symbol> CharacterSheetDetails::StatNames()
{
    static const Symbol names[]
        = {"str"_sym, "dex"_sym, "con"_sym, "int"_sym, "wis"_sym, "cha"_sym, "total_ability_score"_sym};
    return names;
}

bool CharacterSheetDetails::IsAbilityScoreStat(Symbol stat)
{
    return std::ranges::find(StatNames(), stat) != StatNames().end();
}

std::string CharacterSheetDetails::StatFullName(Symbol stat)
{
    return TextOf(stat, &StatTexts::name);
}

std::string CharacterSheetDetails::StatShortName(Symbol stat)
{
    return TextOf(stat, &StatTexts::abbreviation);
}

}
