/*
 * Turns numbers into text for display, parses such text back, and rounds to significant digits.
 * NumberTexts holds the state shared by the formatters: symbols, two cultures, the scientific
 * switch and a cache. FormatBigNumber settles signs, extremes and the cache, then leaves the
 * layout to FormatBigNumberInner. Changes of symbols or cultures must empty the cache, as its
 * texts contain them. ParseBigNumberString expects English marks, so localized text has to pass
 * through UnlocalizeFormattedBigNumber first.
 */
#include "engine/foundation/utils_number.h"

#include "base/dictionary.h"
#include "base/singleton.h"
#include "base/text.h"
#include "engine/foundation/engine_settings.h"

namespace engine
{

namespace
{

// The options that decide a number's text.
struct TextOptions {
    // Numbers below 10 to the power of digitThreshold are written in full. There totalAccuracy is
    // the number of digits to aim for, whole ones included, and maxDecimalAccuracy caps the
    // decimals unless it is negative.
    std::int32_t digitThreshold, totalAccuracy, maxDecimalAccuracy;
    bool round, scientific, deviceCulture;

    bool operator==(const TextOptions&) const = default;
    std::size_t Hash() const
    {
        // The three flags take the lowest three bits, so options that differ only in flags get
        // different hashes.
        return static_cast<std::size_t>((digitThreshold * 31 + totalAccuracy) * 31 + maxDecimalAccuracy) * 8 + round * 4
            + scientific * 2 + deviceCulture;
    }
};

constexpr std::size_t mostKept = 1000;
// The symbol at index i stands for 1000 to the power of i + 1: K is a thousand, M a million.
// Formatting and parsing both rely on this order.
const std::array<std::string, Utils::NumberSymbolCount> englishSymbols{
    "K", "M", "B", "t", "q", "Q", "s", "S", "o", "n", "d", "U", "D", "T", "Qt", "Qd", "Sd", "St", "O", "N", "v", "c"};

struct NumberTexts : base::Object, base::Singleton<NumberTexts> {
    std::array<std::string, Utils::NumberSymbolCount> symbols = englishSymbols;
    bool forceScientific = false;
    base::Culture formattingCulture;
    base::Culture deviceCulture;
    // By options first, then by the rounded number, so each set of options has a cache of its own.
    base::Dictionary<TextOptions, base::Dictionary<Quad, std::string>> kept;

    const base::Culture& CultureFor(bool device) const { return device ? deviceCulture : formattingCulture; }
};

// Both marks at once, so that neither takes the other's place.
std::string SwapMarks(std::string_view text, std::string_view decimal, std::string_view group,
    std::string_view newDecimal, std::string_view newGroup)
{
    // One pass over the text: with "," as the decimal and "." as the group mark to write,
    // "1,234.5" becomes "1.234,5". Two replacements in a row would turn the new marks back.
    std::string result;
    while (!text.empty()) {
        const bool isDecimal = text.starts_with(decimal);
        if (isDecimal || text.starts_with(group)) {
            result += isDecimal ? newDecimal : newGroup;
            // A mark may be longer than one byte, as a no-break space is in UTF-8.
            text.remove_prefix(isDecimal ? decimal.size() : group.size());
        } else {
            result += text.front();
            text.remove_prefix(1);
        }
    }
    return result;
}

// Counts the digits before the decimal mark, at least one: 0.5 gives 1, 999 gives 3 and 1000 gives
// 4.
std::int32_t IntegerDigits(Quad number)
{
    std::int32_t digits = 1;
    for (Quad power = 10; number >= power; power *= 10)
        ++digits;
    return digits;
}

}

void Utils::SetForceScientific(bool force)
{
    // The cache can stay, since this switch is part of its key.
    NumberTexts::Instance().forceScientific = force;
}

bool Utils::ForceScientific()
{
    return NumberTexts::Instance().forceScientific;
}

void Utils::SetNumberSymbols(const std::array<std::string, NumberSymbolCount>& symbols)
{
    NumberTexts::Instance().symbols = symbols;
    NumberTexts::Instance().kept.Clear(); // the kept texts use the old symbols
}

const std::array<std::string, Utils::NumberSymbolCount>& Utils::NumberSymbols()
{
    return NumberTexts::Instance().symbols;
}

void Utils::SetNumberFormattingCulture(const base::Culture& culture)
{
    NumberTexts::Instance().formattingCulture = culture;
    NumberTexts::Instance().kept.Clear();
}

void Utils::SetDeviceCulture(const base::Culture& culture)
{
    NumberTexts::Instance().deviceCulture = culture;
    NumberTexts::Instance().kept.Clear();
}

std::string Utils::FormatBigNumber(Quad number, bool round, std::int32_t digitThreshold, std::int32_t totalAccuracy,
    std::int32_t maxDecimalAccuracy, bool useCurrentCulture)
{
    // Has to come first: comparisons with NaN are false, so it would slip through all the checks
    // below.
    if (Quad::IsNaN(number))
        return "NaN";
    if (number < 0) {
        std::string text
            = FormatBigNumber(-number, round, digitThreshold, totalAccuracy, maxDecimalAccuracy, useCurrentCulture);
        // Tiny negative amounts, and those rounded to nothing, must not show as "-0".
        return text == "0" ? text : "-" + text;
    }
    if (number < 1e-7)
        return "0";
    if (number >= Quad::MaxValue) // the largest value stands for "no limit"
        return "INF";
    NumberTexts& texts = NumberTexts::Instance();
    // The reference stays good until the end, as FormatBigNumberInner doesn't touch the cache.
    auto& kept = texts.kept[{
        digitThreshold, totalAccuracy, maxDecimalAccuracy, round, texts.forceScientific, useCurrentCulture}];
    // Amounts that look alike share a text.
    number = RoundToSignificantDigitsQuad(number, std::max(5, digitThreshold));
    if (const std::string* text = kept.Find(number))
        return *text;
    std::string text
        = FormatBigNumberInner(number, round, digitThreshold, totalAccuracy, maxDecimalAccuracy, useCurrentCulture);
    kept.Add(number, text);
    // The limit holds for each set of options. The text to return is a local copy, so emptying the
    // cache doesn't affect it.
    if (kept.Count() == mostKept)
        kept.Clear();
    return text;
}

// Expects a positive, finite number, as FormatBigNumber passes it; the logarithm below depends on
// that.
std::string Utils::FormatBigNumberInner(Quad number, bool round, std::int32_t digitThreshold,
    std::int32_t totalAccuracy, std::int32_t maxDecimalAccuracy, bool useCurrentCulture)
{
    const NumberTexts& texts = NumberTexts::Instance();
    const base::Culture& culture = texts.CultureFor(useCurrentCulture);
    if (number < std::pow(10.0, digitThreshold)) {
        // With a totalAccuracy of 4, 12.345 has two whole digits and gets up to two decimals;
        // 12345 gets none.
        std::int32_t decimals = round ? 0 : std::max(totalAccuracy - IntegerDigits(number), 0);
        if (maxDecimalAccuracy >= 0)
            decimals = std::min(decimals, maxDecimalAccuracy);
        const std::string pattern = "#,##0." + std::string(static_cast<std::size_t>(decimals), '#');
        if (number < 1e-4 && decimals > 0)
            return LocalizeFormattedBigNumber(number.ToString(pattern), useCurrentCulture); // 1.5E-05
        return base::FormatNumber(static_cast<double>(number), pattern, culture);
    }

    // Three digits, the rest cut. What powers and divisions lose must not cost one: 10,200 would be 10.1K.
    number *= 1 + 1e-9;
    auto exponent = base::ToInt64(std::floor(Quad::Log10(number)));
    // Scales the number to three whole digits. 12,345 has exponent 4 and becomes 123.45, cut to
    // 123; the mark goes after 4 % 3 + 1 = 2 digits and the symbol is at 4 / 3 - 1 = 0, which
    // gives "12.3K".
    const auto leading = static_cast<double>(number / Quad::Pow(10, static_cast<double>(exponent - 2)));
    // With n symbols, the last one covers exponents 3n to 3n + 2. From 3(n + 1) on there is none
    // left.
    const bool scientific = texts.forceScientific || exponent >= static_cast<std::int64_t>(3 * (NumberSymbolCount + 1));
    std::int32_t three = base::ToInt32(scientific && round ? std::round(leading) : leading);
    // Rounding can add a digit: 9.996e70 gives 999.6, then 1000, and has to become "1.00e71".
    if (three == 1000) {
        three = 100;
        ++exponent;
    }
    std::string text = std::to_string(three);
    const auto whole = static_cast<std::size_t>(scientific ? 1 : exponent % 3 + 1);
    if (whole < 3)
        text.insert(whole, culture.decimalMark);
    if (scientific)
        return base::Concat(text, exponent < 10 ? "e0" : "e", exponent);
    // Exponents below 3 occur when digitThreshold is under 3. They have no symbol, and the index
    // would be negative.
    return exponent < 3 ? text : text.append(texts.symbols[static_cast<std::size_t>(exponent / 3 - 1)]);
}

// Unlike FormatBigNumber this rounds instead of cutting, pads the decimals with zeros and keeps no
// texts.
std::string Utils::FormatBigNumber2(double number, std::int32_t maxDecimals, std::int32_t formattingPower)
{
    const NumberTexts& texts = NumberTexts::Instance();
    if (number < std::pow(10.0, formattingPower)) {
        const std::string decimals
            = maxDecimals >= 1 ? "." + std::string(static_cast<std::size_t>(maxDecimals), '0') : "";
        return base::FormatNumber(number, "#,##0" + decimals, texts.formattingCulture);
    }
    number = RoundToSignificantDigits(number, 3); // so that 999,999 is 1.00M
    // Starts at the group where full numbers end: a formattingPower of 6 starts at j = 2, the
    // millions. Group j uses symbol j - 1, because numbers below a thousand have none.
    for (std::size_t j = static_cast<std::size_t>(formattingPower / 3); j < NumberSymbolCount; ++j)
        if (number < std::pow(10.0, 3 * j + 3)) {
            const double value = number / std::pow(10.0, 3 * j);
            // Three significant digits in each case: 1.23, 12.3 or 123.
            const char* pattern = value < 10 ? "##0.00" : value < 100 ? "##0.0" : "##0";
            return base::FormatNumber(value, pattern, texts.formattingCulture) + (j > 0 ? texts.symbols[j - 1] : "");
        }
    // Reached only by numbers too large for the groups above.
    return base::FormatNumber(number, "0.00e00", texts.formattingCulture);
}

std::string Utils::FormatWithCommasOrBig(Quad number)
{
    if (number >= 1000000)
        return FormatBigNumber(number);
    std::string text = number.ToString();
    // The sign isn't a digit: without this, "-123" would become "-,123".
    const std::size_t first = text.starts_with('-') ? 1 : 0;
    // Works leftwards from the end of the whole digits, so an insertion doesn't shift the places
    // still to come. "1234567.5" would get commas at 4, then 1.
    for (std::size_t at = std::min(text.find_first_of(".E"), text.size()); at > first + 3; at -= 3)
        text.insert(at - 3, 1, ',');
    return LocalizeFormattedBigNumber(text, false);
}

std::string Utils::FormatNumber(std::int64_t number)
{
    return FormatNumber(static_cast<double>(number), "#,##0");
}

std::string Utils::FormatNumber(double number, std::string_view pattern)
{
    return base::FormatNumber(number, pattern, NumberTexts::Instance().formattingCulture);
}

std::string Utils::LocalizeFormattedBigNumber(std::string_view text, bool useCurrentCulture)
{
    const base::Culture& culture = NumberTexts::Instance().CultureFor(useCurrentCulture);
    return SwapMarks(text, ".", ",", culture.decimalMark, culture.groupMark);
}

std::string Utils::UnlocalizeFormattedBigNumber(std::string_view text, bool useCurrentCulture)
{
    const base::Culture& culture = NumberTexts::Instance().CultureFor(useCurrentCulture);
    return SwapMarks(text, culture.decimalMark, culture.groupMark, ".", ",");
}

// Reads "1,234.5K" as 1, then 1 * 1000 + 234, plus 0.5, times 1000, which is 1,234,500.
std::optional<Quad> Utils::ParseBigNumberString(std::string_view text)
{
    if (text.find_first_of("eE") != text.npos) {
        const auto value = base::ParseReal(text);
        return value ? std::optional<Quad>(*value) : std::nullopt;
    }
    // Takes the leading digits off the text and returns them, so each step below sees only what is
    // left.
    const auto digits = [&] {
        std::size_t end = 0;
        while (end < text.size() && text[end] >= '0' && text[end] <= '9')
            ++end;
        const std::string_view found = text.substr(0, end);
        text.remove_prefix(end);
        return found;
    };
    const auto first = base::ParseInteger(digits());
    if (!first)
        return {};
    double value = static_cast<double>(*first);
    while (text.starts_with(',')) {
        text.remove_prefix(1);
        if (const auto group = base::ParseInteger(digits()))
            value = value * 1000 + static_cast<double>(*group);
    }
    if (text.starts_with('.')) {
        text.remove_prefix(1);
        // Parsed as a fraction to keep leading zeros: "05" must be 0.05, not 0.5.
        value += base::ParseReal(base::Concat("0.", digits())).value_or(0);
    }
    // Definitions keep the English ones in every language, where the same letter may stand for another number.
    for (const auto* symbols : {&englishSymbols, &NumberSymbols()})
        if (const auto symbol = std::ranges::find(*symbols, text); !text.empty() && symbol != symbols->end())
            return std::pow(1000.0, static_cast<double>(symbol - symbols->begin() + 1)) * value;
    // What remains and isn't exactly a symbol is ignored, so "12 apples" is 12.
    return value;
}

std::string Utils::NumberToString(std::int32_t number)
{
    static constexpr const char* words[]
        = {"Zero", "One", "Two", "Three", "Four", "Five", "Six", "Seven", "Eight", "Nine", "Ten"};
    // Numbers without a word give an empty text, so callers need their own fallback.
    return number >= 0 && number <= 10 ? words[number] : "";
}

std::string Utils::PluralSuffix(double amount, std::string_view suffix)
{
    // Only exactly 1 is singular; 0 and 1.5 take the suffix.
    return amount == 1 ? "" : std::string(suffix);
}

std::string Utils::GetNumericSuffix(std::int32_t number)
{
    if (EngineSettings::Instance().LanguageID != 1)
        return "";
    std::int32_t last = number % 100;
    // 11, 12 and 13 must keep their "th", so the last digit decides only from 21 on: 112 gives
    // "th", 121 gives "st".
    if (last >= 21)
        last %= 10;
    return last == 1 ? "st" : last == 2 ? "nd" : last == 3 ? "rd" : "th";
}

std::string Utils::DisplayCost(double cost)
{
    return "$" + LocalizeFormattedBigNumber(base::GeneralText(cost), true);
}

// For 0.0123456 and 3 digits, decimals is 3 - 1 + 2 = 4 and the unit 0.0001, giving 0.0123. For
// 987,654 it is -3 and the unit 1000, giving 988,000.
Quad Utils::RoundToSignificantDigitsQuad(Quad value, std::int32_t digits)
{
    // Zero and infinity have no usable logarithm.
    if (value == 0 || !value.IsFinite())
        return value;
    const double decimals = digits - 1 - std::floor(Quad::Log10(Quad::Abs(value)));
    const Quad unit = Quad::Pow(10, -decimals);
    const Quad rounded = unit * Quad::Round(value / unit, 0);
    // Multiplying by a unit such as 0.0001, which isn't exact in binary, leaves stray digits;
    // rounding again removes them.
    return decimals > 0 ? Quad::Round(rounded, base::ToInt32(decimals)) : rounded;
}

double Utils::RoundToSignificantDigits(double value, std::int32_t digits)
{
    if (value == 0 || IsNumberInvalid(value))
        return value;
    const std::int32_t decimals = digits - 1 - static_cast<std::int32_t>(std::floor(std::log10(std::abs(value))));
    const double unit = std::pow(10.0, -decimals), rounded = unit * std::round(value / unit);
    return decimals > 0 ? base::RoundAway(rounded, decimals) : rounded;
}

// Here digits counts those after the first, so one more is kept: 1234 with 2 becomes 1.234, then
// 123.4, 123 and finally 1230. The value must be positive.
double Utils::RoundSignificant(double value, std::int32_t digits)
{
    const double scale = std::pow(10.0, std::floor(std::log10(value))), places = std::pow(10.0, digits);
    return scale * base::RoundEven(value / scale * places) / places;
}

// 1234 gives 3 and 0.05 gives -2. Zero has no logarithm and is returned as it is.
Quad Utils::OrdersOfMagnitude(Quad value)
{
    return value == 0 ? value : Quad(std::floor(Quad::Log10(Quad::Abs(value))));
}

// Positions count from the right, starting at 0: for 12345, startIndex 1 and numDigits 2, 1234 %
// 100 gives 34.
std::int32_t Utils::GetDigits(std::int32_t number, std::int32_t startIndex, std::int32_t numDigits)
{
    static constexpr std::int32_t powers[]
        = {1, 10, 100, 1000, 10000, 100000, 1000000, 10000000, 100000000, 1000000000};
    // Both arguments index the table of powers, which ends at the largest power of ten that fits
    // 32 bits.
    assert(startIndex >= 0 && startIndex < 10 && numDigits >= 0 && numDigits < 10);
    return number / powers[startIndex] % powers[numDigits];
}

}
