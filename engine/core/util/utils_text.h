#pragma once

#include "base/color.h"
#include "base/json.h"
#include "base/text.h"
#include "engine/foundation/quad.h"

namespace engine::Utils
{

// highest_area_reached becomes HighestAreaReached, or highestAreaReached.
std::string ToCamelCase(std::string_view input, bool firstUpper = true);
// HeroDamage becomes hero_damage, MaxHP2 max_hp2.
std::string ToUnderlineCase(std::string_view input);
std::string Capitalized(std::string_view text);
// A longer text ends in "..." after so many characters.
std::string TuncateString(std::string_view text, std::int32_t numCharactersToShow);
std::vector<std::string_view> GetLines(std::string_view input); // a line end at the very end begins no new one
bool IsValidEmail(std::string_view email);

// For placeholders: Replace(text, "$count", 5).
template <class T>
std::string Replace(std::string_view text, std::string_view what, const T& value)
{
    return base::Replace(text, what, base::Concat(value));
}

// "RRGGBB" or "AARRGGBB", with or without "#" or "0x"; white when it is none.
base::Color HexColor(std::string_view text);
// "RRGGBB" or "RRGGBBAA"; black when it is none.
base::Color HexToColor(std::string_view text);
base::Color MultSaturation(const base::Color& color, float factor); // paler or stronger, and opaque
base::Color MultValue(const base::Color& color, float factor); // brighter or darker, and opaque; never beyond 1

// A copy without the keys that hold null, at any depth of dictionaries; lists stay as they are.
base::Json CopyObject(const base::Json& value);
// What is in either; b's where both have a key. Nothing is the same as an empty dictionary.
base::Json JoinObjects(const base::Json& a, const base::Json& b);

// For reports: what was thrown, and up to two others that it was thrown for.
std::string ExceptionFormatter(const std::exception& exception);
std::string ExceptionFormatter(const std::exception_ptr& exception);

}
