#pragma once

#include "base/forward.h"

// Numbers as text, and rounding, the same on every machine and in every locale.
namespace base
{

struct Culture {
    std::string decimalMark = ".";
    std::string groupMark = ",";

    static const Culture& EnUs();
};

// With as many digits as the type surely holds (15, 7): 0.1, 1234.5, 1E+15, 1E-05, NaN, Infinity.
std::string GeneralText(double value, int digits = 15);
std::string GeneralText(float value);

// "#,##0", "#,##0.00", "##0.##", "0.00e00": 0 stands for a digit that is always written, # for one that may be left
// out, a comma groups by three. Halves are rounded away from zero.
std::string FormatNumber(double value, std::string_view pattern, const Culture& culture = Culture::EnUs());

// The whole text must be the number; white space around it is accepted.
std::optional<std::int64_t> ParseInteger(std::string_view text);
std::optional<double> ParseReal(std::string_view text);

// Hexadecimal: capitals, with at least so many digits; read in any case, without a sign or "0x".
std::string HexText(std::uint64_t value, std::size_t digits = 1);
std::optional<std::uint64_t> ParseHex(std::string_view text);

// To the nearest whole number, halves to the even one.
double RoundEven(double value);
// Halves away from zero.
double RoundAway(double value, int decimals = 0);

// Cut toward zero; NaN is 0, what lies outside the range becomes its end.
std::int32_t ToInt32(double value);
std::int64_t ToInt64(double value);

}
