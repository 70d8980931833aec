#pragma once

#include "base/color.h"
#include "base/json.h"
#include "base/text.h"
#include "engine/foundation/quad.h"

namespace engine::Utils
{

// highest_area_reached becomes HighestAreaReached or highestAreaReached.
std::string ToCamelCase(std::string_view input, bool firstUpper = true);
// HeroDamage becomes hero_damage, MaxHP2 max_hp2.
std::string ToUnderlineCase(std::string_view input);
std::string Capitalized(std::string_view text);
// Cuts texts longer than this many characters and adds "...".
std::string TuncateString(std::string_view text, std::int32_t numCharactersToShow);
std::vector<std::string_view> GetLines(std::string_view input); // a line break at the end adds no empty line
bool IsValidEmail(std::string_view email);

// For placeholders: Replace(text, "$count", 5).
template <class T>
std::string Replace(std::string_view text, std::string_view what, const T& value)
{
    return base::Replace(text, what, base::Concat(value));
}

// "RRGGBB" or "AARRGGBB", with or without "#" or "0x"; white if invalid.
base::Color HexColor(std::string_view text);
// "RRGGBB" or "RRGGBBAA"; black if invalid.
base::Color HexToColor(std::string_view text);
base::Color MultSaturation(const base::Color& color, float factor); // scales the saturation; the result is opaque
base::Color MultValue(const base::Color& color, float factor); // scales the brightness up to 1; the result is opaque

// Copies a value without null entries in dictionaries, at any depth of dictionaries. Lists aren't changed.
base::Json CopyObject(const base::Json& value);
// Merges two dictionaries; b overrides a. An empty value counts as an empty dictionary.
base::Json JoinObjects(const base::Json& a, const base::Json& b);

// Describes an exception with up to two nested causes, for reports.
std::string ExceptionFormatter(const std::exception& exception);
std::string ExceptionFormatter(const std::exception_ptr& exception);

}
