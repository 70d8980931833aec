#pragma once

#include "base/number.h"
#include "engine/foundation/quad.h"

// Formats numbers for players: 1,234, then 15.0K, 1.50M and, when the letters are used up, 1.23e70.
namespace engine::Utils
{

constexpr std::int32_t DefaultNumberDigitThreshold = 4;
constexpr std::int32_t DefaultNumberTotalAccuracy = 4;
constexpr std::int32_t DefaultNumberMaxDecimalAccuracy = 3;

// The player's option to show all large numbers in scientific notation.
void SetForceScientific(bool force);
bool ForceScientific();

// Letters for 10^3, 10^6, … 10^66, in the player's language.
constexpr std::size_t NumberSymbolCount = 22;
void SetNumberSymbols(const std::array<std::string, NumberSymbolCount>& symbols);
const std::array<std::string, NumberSymbolCount>& NumberSymbols();

// Decimal and group separators of all numbers, by the player's language.
void SetNumberFormattingCulture(const base::Culture& culture);
// Separators of the device's locale, for prices.
void SetDeviceCulture(const base::Culture& culture);

// Shows all digits up to 10^digitThreshold, with at most `totalAccuracy` of them; above that, three digits and a
// letter. Results are cached, so labels may call it every frame.
std::string FormatBigNumber(Quad number, bool round = false, std::int32_t digitThreshold = DefaultNumberDigitThreshold,
    std::int32_t totalAccuracy = DefaultNumberTotalAccuracy,
    std::int32_t maxDecimalAccuracy = DefaultNumberMaxDecimalAccuracy, bool useCurrentCulture = false);
std::string FormatBigNumberInner(Quad number, bool round, std::int32_t digitThreshold, std::int32_t totalAccuracy,
    std::int32_t maxDecimalAccuracy, bool useCurrentCulture);
std::string FormatBigNumber2(double number, std::int32_t maxDecimals = 2, std::int32_t formattingPower = 3);
std::string FormatWithCommasOrBig(Quad number);
std::string FormatNumber(std::int64_t number); // 1,234,567
std::string FormatNumber(double number, std::string_view pattern); // patterns such as "0.##"
std::string LocalizeFormattedBigNumber(std::string_view text, bool useCurrentCulture);
std::string UnlocalizeFormattedBigNumber(std::string_view text, bool useCurrentCulture);
// Reads "25K", "1,500,000", "1.5M", "1e30"; nothing if the text doesn't start with a digit.
std::optional<Quad> ParseBigNumberString(std::string_view text);

std::string NumberToString(std::int32_t number); // "Zero" to "Ten"; empty for others
std::string PluralSuffix(double amount, std::string_view suffix = "s");
std::string GetNumericSuffix(std::int32_t number); // "st", "nd", "rd", "th"; English only
std::string DisplayCost(double cost);

Quad RoundToSignificantDigitsQuad(Quad value, std::int32_t digits);
double RoundToSignificantDigits(double value, std::int32_t digits);
double RoundSignificant(double value, std::int32_t digits);
Quad OrdersOfMagnitude(Quad value);
std::int32_t GetDigits(std::int32_t number, std::int32_t startIndex, std::int32_t numDigits);

// Converts a bonus in percent to a factor: 50 becomes 1.5.
inline Quad BonusToPercent(Quad bonus)
{
    return bonus / 100 + 1;
}
inline Quad PercentToBonus(Quad percent)
{
    return (percent - 1) * 100;
}
inline bool IsNumberInvalid(double number)
{
    return !std::isfinite(number);
}
inline bool IsNumberInvalid(Quad number)
{
    return Quad::IsNaN(number) || Quad::IsInfinity(number);
}
inline double SanitizeNumber(double number)
{
    return IsNumberInvalid(number) ? 0 : number;
}
inline Quad SanitizeNumber(Quad number)
{
    return IsNumberInvalid(number) ? Quad() : number;
}

}
