#pragma once

#include "game/names.h"

namespace game
{

// The facts about a hero. He may have several ages and scores, one for each of his forms.
class CharacterSheetDetails : public base::Object
{
public:
    void ReadData(const Json& data);

    std::string FullName;
    std::string Class;
    std::string Race;
    std::string Alignment;
    std::string Backstory;
    std::string Gender; // the hero's definition knows it
    bool HideAbilityScores = false;
    bool HasAgeAlias() const { return ageAlias.has_value(); }
    std::string AgeAlias() const { return ageAlias.value_or(""); } // shown in place of the age
    std::int32_t ClassCount() const;

    std::int32_t StatFromString(Symbol stat) const; // the first value, −1 for none
    // "str", "int", "dex", "con", "cha", "wis", "age" in any case.
    const std::vector<std::int32_t>& StatsFromString(Symbol stat) const;
    static std::span<const Symbol> StatNames(); // str, dex, con, int, wis, cha, total_ability_score
    static bool IsAbilityScoreStat(Symbol);
    static std::string StatFullName(Symbol);
    static std::string StatShortName(Symbol);

private:
    std::optional<std::string> ageAlias;
    std::vector<std::int32_t> ages;
    std::array<std::vector<std::int32_t>, 6> scores; // in the order of StatNames
};

}
