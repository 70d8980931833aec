/*
 * Turns Quads into text, and text or JSON values into Quads. Reading splits off the sign and the
 * exponent, sums the digits in chunks and scales the sum by powers of ten. Writing first makes a
 * scientific text, either approximate by way of a double or exact. Scanned then takes that text
 * apart, and it is rounded, padded and joined again as rows of digits, without further arithmetic
 * on the Quad. ToString answers zero, the infinities and NaN beforehand, since the text builders
 * expect an ordinary Exponent.
 */
#include "base/json.h"
#include "base/log.h"
#include "base/number.h"
#include "base/text.h"
#include "engine/foundation/quad.h"

#include <charconv>

namespace engine
{

using base::Concat;

namespace
{

constexpr std::size_t chunkLength = 18; // digits that surely fit 64 bits

// The digits may stand between white space and behind one sign, as integers in data may.
std::optional<std::uint64_t> ReadChunk(std::string_view digits)
{
    digits = base::Trim(digits);
    if (digits.starts_with('+'))
        digits.remove_prefix(1);
    std::uint64_t value = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value);
    // from_chars stops quietly at the first character it can't use, so without the check of its
    // end "12a" would read as 12. A minus, an empty text and an overflow set the error.
    if (error != std::errc() || end != digits.data() + digits.size())
        return {};
    return value;
}

// Works from the last digits to the first: "12345678901234567890" gives 345678901234567890 times
// 1, then 12 times 10^18. An empty text gives zero, which lets Parse read ".5" and "5.".
std::optional<Quad> ReadDigits(std::string_view digits)
{
    Quad sum, scale = Quad::One;
    while (!digits.empty()) {
        const std::size_t length = std::min(chunkLength, digits.size());
        const auto chunk = ReadChunk(digits.substr(digits.size() - length));
        if (!chunk)
            return {};
        sum += Quad(*chunk) * scale;
        scale *= Quad::Pow(10, static_cast<double>(length));
        digits.remove_suffix(length);
    }
    return sum;
}

Quad PowerOfTen(std::int64_t exponent)
{
    return Quad::Pow(10, static_cast<double>(exponent));
}

// A number's text in parts: sign, digits, decimals, and what its exponent says.
struct Scanned {
    std::string sign;
    std::string whole;
    std::string decimals;
    std::string marker; // "e", "E+", "e-" …
    std::string exponent;

    // Each part begins where the one before it ended, with i as the shared position, and stays
    // empty if it isn't there. "-1.5e-07" gives "-", "1", "5", "e-" and "07".
    explicit Scanned(std::string_view text)
    {
        std::size_t i = 0;
        const auto letters = [&](std::string& into, std::string_view wanted) {
            for (const char c : wanted)
                if (i < text.size() && (text[i] == c || (c == 'e' && text[i] == 'E')))
                    into += text[i++];
        };
        const auto digits = [&](std::string& into) {
            while (i < text.size() && text[i] >= '0' && text[i] <= '9')
                into += text[i++];
        };
        letters(sign, "-+");
        digits(whole);
        if (i < text.size() && text[i] == '.')
            ++i;
        digits(decimals);
        if (i < text.size() && (text[i] == 'e' || text[i] == 'E'))
            letters(marker, "e+-");
        digits(exponent);
    }
};

void TrimZeroes(std::string& digits)
{
    // In a row of zeroes nothing is found, and npos + 1 is 0, so the whole row goes.
    digits.erase(digits.find_last_not_of('0') + 1);
}

// Adds one to a row of digits; true when it grew by a digit, which then is a one at its front.
bool Increase(std::string& digits)
{
    // Nines turn to zero until another digit takes the carry: "199" becomes "200", "99" becomes
    // "100". An empty row becomes "1", which Shaped needs after it has cleared a lone zero.
    for (std::size_t i = digits.size(); i > 0; --i) {
        if (digits[i - 1] != '9') {
            ++digits[i - 1];
            return false;
        }
        digits[i - 1] = '0';
    }
    digits.insert(0, 1, '1');
    return true;
}

// Cuts the decimals to `most`; true when the rounding reached the digits before the point.
bool CutDecimals(std::string& decimals, std::size_t most, bool round)
{
    TrimZeroes(decimals);
    // The first digit past the cut decides, so halves go away from zero: with two places "125"
    // becomes "13", but "1249" becomes "12". This has to be known before resize drops that digit.
    const bool up = round && decimals.size() > most && decimals[most] >= '5';
    decimals.resize(std::min(decimals.size(), most));
    if (!up)
        return false;
    if (decimals.empty()) {
        decimals = "1";
        if (most > 0)
            return false;
        decimals.clear();
        return true;
    }
    if (!Increase(decimals))
        return false;
    // "996" cut to two places: "99" grew to "100". The one at the front belongs before the point,
    // and "00" remains.
    decimals.erase(0, 1);
    return true;
}

// The number's text, brought into the form of a pattern of 0, # and ,
std::string Shaped(std::string_view text, std::string_view pattern)
{
    if (pattern.empty())
        return std::string(text);
    if (pattern.find_first_of("0#,") == pattern.npos) {
        base::Log::Error(Concat("Unexpected Quad.ToString formatStr: ", pattern));
        return std::string(text);
    }
    const std::size_t dot = pattern.find('.');
    const std::string_view wholePattern = pattern.substr(0, dot);
    const std::string_view decimalPattern = dot == pattern.npos ? std::string_view() : pattern.substr(dot + 1);
    const std::size_t firstDecimal = decimalPattern.find('0'), firstWhole = wholePattern.find('0');
    const std::size_t leastDecimals = firstDecimal == pattern.npos ? 0 : decimalPattern.size() - firstDecimal;
    // Counts the places from the first 0 on, without commas: "#,##0" wants one digit, "0,000"
    // four.
    std::size_t leastWhole = 0;
    if (firstWhole != pattern.npos)
        for (const char c : wholePattern.substr(firstWhole))
            leastWhole += c == '0' || c == '#';

    Scanned number(text);
    std::string& whole = number.whole;
    if (whole.size() < leastWhole)
        whole.insert(0, leastWhole - whole.size(), '0');
    // A pattern without a 0 before the point hides a lone zero: 0.5 with "#.##" becomes ".5".
    if (leastWhole == 0 && whole.find_first_not_of('0') == whole.npos)
        whole.clear();
    if (CutDecimals(number.decimals, decimalPattern.size(), true))
        Increase(whole);
    if (number.decimals.size() < leastDecimals)
        number.decimals.append(leastDecimals - number.decimals.size(), '0');
    // Commas come after the rounding, as Increase knows digits only. Counted from the end, 1234567
    // gets one at 4 and then one at 1: "1,234,567".
    if (wholePattern.find(',') != pattern.npos)
        for (std::size_t at = whole.size(); at > 3; at -= 3)
            whole.insert(at - 3, 1, ',');
    std::string result = number.sign + whole;
    if (!number.decimals.empty())
        result += "." + number.decimals;
    // An exponent of zeroes is dropped with its marker, so the exact text "5e00" ends up as "5".
    if (number.exponent.find_first_not_of('0') != number.exponent.npos)
        result += number.marker + number.exponent;
    return result;
}

}

// Null counts as zero, and bools go the way of integers. A text may still give nothing, if Parse
// can't read it.
std::optional<Quad> Quad::ConvertTo(const base::Json& value)
{
    switch (value.GetType()) {
    case base::Json::Type::Nothing:
        return Quad();
    case base::Json::Type::Bool:
    case base::Json::Type::Integer:
        return Quad(value.To(std::int64_t()));
    case base::Json::Type::Real:
        return Quad(value.To(0.0));
    case base::Json::Type::Text:
        return Parse(*value.AsText());
    default:
        return {};
    }
}

// "-1.5e3" loses its minus, then its exponent 3, and "1.5" is read as 1 + 5 * 10^-1. With the sign
// put back and times 10^3 the result is -1500.
std::optional<Quad> Quad::Parse(std::string_view text)
{
    using base::EqualsIgnoringCase;
    if (EqualsIgnoringCase(text, "Infinity") || EqualsIgnoringCase(text, "INF"))
        return PositiveInfinity;
    if (EqualsIgnoringCase(text, "-Infinity"))
        return NegativeInfinity;
    if (EqualsIgnoringCase(text, "NaN"))
        return NaN;
    const bool negative = text.starts_with('-');
    if (negative)
        text.remove_prefix(1);
    std::int64_t exponent = 0;
    if (const std::size_t e = text.find_first_of("eE"); e != text.npos) {
        const auto read = base::ParseInteger(text.substr(e + 1));
        if (!read)
            return {};
        exponent = *read;
        text = text.substr(0, e);
    }
    const std::size_t dot = text.find('.');
    auto value = ReadDigits(text.substr(0, dot));
    if (!value)
        return {};
    if (dot != text.npos) {
        const std::string_view decimals = text.substr(dot + 1);
        const auto fraction = ReadDigits(decimals);
        if (!fraction)
            return {};
        *value += *fraction * Pow(10, -static_cast<double>(decimals.size()));
    }
    if (negative)
        *value = -*value;
    return exponent == 0 ? value : *value * Pow(10, static_cast<double>(exponent));
}

// Special values return first and ignore the pattern, so zero is "0" even for "0.00". The pattern
// shapes the two scientific formats; the other two write the significand and its power of two.
std::string Quad::ToString(QuadrupleStringFormat format, std::string_view pattern) const
{
    if (IsSpecial())
        return Exponent == zeroExponent ? "0"
            : IsNaN(*this)              ? "NaN"
            : IsNegativeInfinity(*this) ? "-Infinity"
                                        : "Infinity";
    const char* sign = IsNegative() ? "-" : "";
    switch (format) {
    case QuadrupleStringFormat::ScientificApproximate:
        return Shaped(ApproximateText(), pattern);
    case QuadrupleStringFormat::ScientificExact:
        return Shaped(ExactText(), pattern);
    case QuadrupleStringFormat::DecimalExponential:
        return Concat(sign, Significand(), "*2^", Exponent);
    case QuadrupleStringFormat::HexExponential: {
        char digits[17], exponent[17];
        const auto magnitude = static_cast<std::uint64_t>(std::abs(Exponent));
        return Concat(sign, std::string_view(digits, std::to_chars(digits, digits + 17, Significand(), 16).ptr), "*2^",
            Exponent < 0 ? "-" : "",
            std::string_view(exponent, std::to_chars(exponent, exponent + 17, magnitude, 16).ptr));
    }
    }
    throw std::invalid_argument("Unknown format requested");
}

std::string Quad::ApproximateText() const
{
    // The value is the significand, which is below 2^64, times 2^Exponent. Up to 959 it therefore
    // stays below 2^1023 and fits a double.
    if (Exponent >= -958 && Exponent <= 959)
        return base::GeneralText(static_cast<double>(*this));
    // Beyond a double: the decimal exponent by its logarithm.
    const double scaled = std::abs(static_cast<double>(Raw(SignificandBits, -61)));
    // The value is scaled times 2^(Exponent + 61), and this is the decimal logarithm of that
    // power. With a significand of 2^63 and an Exponent of 1939, scaled is 4 and decimal 602.06: 4
    // * 10^0.06 gives about 4.59E602.
    const double decimal = (static_cast<double>(Exponent) + 61) * 0.3010299956639812;
    auto exponent = static_cast<std::int64_t>(decimal);
    double digits = scaled * std::pow(10, std::fmod(decimal, 1));
    for (; digits >= 10; digits /= 10)
        ++exponent;
    for (; digits < 1; digits *= 10)
        --exponent;
    return Concat(IsNegative() ? "-" : "", base::GeneralText(digits), "E", exponent);
}

// The digits before the point, without the sign. Exponent must not be above 0, or the shift would
// be negative; ExactText sees to that by keeping its numbers below 2^64. Below -63 the value is
// less than one.
std::string Quad::IntegerString(std::size_t digits) const
{
    std::string text = Exponent < -63 ? "0" : std::to_string(Significand() >> -Exponent);
    if (Exponent >= -63 && text.size() < digits)
        text.insert(0, digits - text.size(), '0');
    return text;
}

std::string Quad::ExactText() const
{
    std::string digits;
    std::int64_t exponent = 0;
    // Whole numbers that fit the significand need no division and keep all their digits: "1500"
    // becomes "1.500" and then "1.5e03".
    if (Exponent < 1 && Fraction(*this) == Zero) {
        digits = std::to_string(Significand() >> -Exponent);
        exponent = static_cast<std::int64_t>(digits.size()) - 1;
        digits.insert(1, 1, '.');
        TrimZeroes(digits);
        if (digits.ends_with('.'))
            digits.pop_back();
        const std::string power = std::to_string(exponent);
        return Concat(IsNegative() ? "-" : "", digits, "e", power.size() < 2 ? "0" : "", power);
    }

    struct Step {
        Quad below, factor;
        int places;
    };
    // In each row the bound times the factor is 10. A number below the bound thus never passes 10
    // when multiplied, and one that reaches the factor never falls under 1 when divided.
    static const Step up[] = {{One / Quad(1000000000000000000ull), Quad(10000000000000000000ull), 19},
        {One / Quad(1000000000ull), Quad(10000000000ull), 10}, {One / Quad(10000ull), Quad(100000ull), 5},
        {One / Quad(100ull), Quad(1000ull), 3}, {One, Quad(10ull), 1}};
    Quad x = Abs(*this);
    if (std::abs(Exponent) > 1'000'000) { // step by step it would take for ever
        exponent = static_cast<std::int64_t>(Log10(x));
        x = x / PowerOfTen(exponent / 2) / PowerOfTen(exponent - exponent / 2); // the whole may be out of range
    }
    // any_of ends at the first step that applies, and the loop begins again at the largest until
    // none does. 0.005 is below 1/100, so it becomes 5 with the exponent -3.
    const auto steps = [&](auto&& step) {
        while (std::any_of(std::begin(up), std::end(up), step)) { }
    };
    if (x < One)
        steps([&](const Step& s) { return x < s.below && (x *= s.factor, exponent -= s.places, true); });
    else
        steps([&](const Step& s) { return x >= s.factor && (x /= s.factor, exponent += s.places, true); });
    digits = x.IntegerString(1) + ".";
    // Each round brings 19 digits before the point, as many as surely fit 64 unsigned bits. They
    // are written at full length, or 1.05 would come out as 1.5.
    for (x = Fraction(x); x > Zero; x = Fraction(x)) {
        x *= up[0].factor;
        digits += x.IntegerString(19);
    }
    TrimZeroes(digits);
    if (digits.ends_with('.'))
        digits += '0';
    return Concat(IsNegative() ? "-" : "", digits, "e", exponent);
}

// Rounds the exact text, not the number: 1500 with two decimals and three exponent digits becomes
// "1.50e003". decimalDigits must not be negative, as it turns into an unsigned length.
std::string Quad::ToStringDecimalTrim(std::int32_t decimalDigits, std::int32_t minExponentDigits, bool round) const
{
    const std::string exact = ToString(QuadrupleStringFormat::ScientificExact);
    if (IsSpecial() && Exponent != zeroExponent)
        return exact;
    Scanned number(exact);
    std::int64_t exponent = base::ParseInteger(number.exponent).value_or(0);
    if (number.marker.ends_with('-'))
        exponent = -exponent;
    const auto places = static_cast<std::size_t>(decimalDigits);
    // Increase runs only after a carry out of the decimals. 1.996 becomes 2.00 and keeps its
    // exponent, since only nines grow by a digit.
    if (CutDecimals(number.decimals, places, round) && Increase(number.whole)) {
        number.whole.pop_back(); // 9.996 became 10.00
        ++exponent;
    }
    number.decimals.resize(places, '0');
    std::string result = number.sign + number.whole;
    if (exact.find('.') != exact.npos || (!number.whole.empty() && !number.decimals.empty()))
        result += ".";
    result += number.decimals;
    if (exponent != 0) {
        std::string power = std::to_string(std::abs(exponent));
        if (power.size() < static_cast<std::size_t>(minExponentDigits))
            power.insert(0, static_cast<std::size_t>(minExponentDigits) - power.size(), '0');
        result += Concat("e", exponent < 0 ? "-" : "", power);
    }
    return result;
}

}
