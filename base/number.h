#pragma once

#include "base/forward.h"

// Formats, parses and rounds numbers, with the same results on every machine and in every locale.
namespace base
{

struct Culture {
    std::string decimalMark = ".";
    std::string groupMark = ",";

    static const Culture& EnUs();
};

// Formats with up to 15 digits (7 for float): 0.1, 1234.5, 1E+15, 1E-05, NaN, Infinity.
std::string GeneralText(double value, int digits = 15);
std::string GeneralText(float value);

// Patterns such as "#,##0", "#,##0.00", "##0.##" or "0.00e00": 0 is a digit that is always written, # one that may be
// left out, a comma groups by three. Halves are rounded away from zero.
std::string FormatNumber(double value, std::string_view pattern, const Culture& culture = Culture::EnUs());

// The whole text must be a number, apart from white space around it.
std::optional<std::int64_t> ParseInteger(std::string_view text);
std::optional<double> ParseReal(std::string_view text);

// Upper-case hexadecimal, padded to `digits`. Parsing accepts both cases, but no sign or "0x".
std::string HexText(std::uint64_t value, std::size_t digits = 1);
std::optional<std::uint64_t> ParseHex(std::string_view text);

// Rounds to the nearest integer, halves to even.
double RoundEven(double value);
// Rounds halves away from zero.
double RoundAway(double value, int decimals = 0);

// Truncates. NaN becomes 0; values out of range become the nearest limit.
inline std::int32_t ToInt32(double value)
{
    constexpr double least = std::numeric_limits<std::int32_t>::min(), most = std::numeric_limits<std::int32_t>::max();
    return std::isnan(value) ? 0 : static_cast<std::int32_t>(std::clamp(value, least, most));
}
std::int64_t ToInt64(double value);

}
