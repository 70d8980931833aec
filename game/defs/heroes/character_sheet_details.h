#pragma once

#include "game/names.h"

namespace game
{

class CharacterSheetDetails : public base::Object
{
public:
    std::string FullName;
    std::string Class;
    std::string Race;
    std::string Alignment;
    std::string Backstory;
    std::string Gender;
    bool HasAgeAlias() const;
    std::string AgeAlias() const;
    std::int32_t ClassCount() const;
    std::int32_t StatFromString(Symbol); // the first value, −1 for none
    // "str", "int", "dex", "con", "cha", "wis", "age" in any case.
    const std::vector<std::int32_t>& StatsFromString(Symbol);
    static std::span<const Symbol> StatNames(); // str, dex, con, int, wis, cha, total_ability_score
    static std::string StatFullName(Symbol);
    static std::string StatShortName(Symbol);
    static bool IsAbilityScoreStat(Symbol);
};

}
