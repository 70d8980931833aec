/*
 * Splits a table entry at its commas into a name and parameters, which are then read by place.
 */
#include "game/tutorial/name_and_params.h"

#include "base/number.h"
#include "base/text.h"

namespace game
{

NameAndParams NameAndParams::Parse(std::string_view text)
{
    NameAndParams parsed;
    const std::vector<std::string_view> parts = base::Split(text, ",");
    if (parts.empty())
        return parsed;
    parsed.Name = Symbol(parts[0]);
    parsed.Params.assign(parts.begin() + 1, parts.end());
    return parsed;
}

// Places start after the name: in "hero_level,5,20" Number(1) is 20 and Number(2) is 0.
double NameAndParams::Number(std::size_t place) const
{
    return base::ParseReal(Text(place)).value_or(0);
}

std::string_view NameAndParams::Text(std::size_t place) const
{
    return place < Params.size() ? std::string_view(Params[place]) : std::string_view();
}

}
