/*
 * Turns numbers into text and back without the C locale. Formatting first takes a number apart
 * into decimal digits and the position of the point, then rounds and lays out these digits as
 * text, so no binary arithmetic disturbs the result. General chooses between plain and exponent
 * form by size, while FormatNumber follows a pattern. Parsing rests on std::from_chars, with
 * checks around it for what that accepts or refuses differently.
 */
#include "base/number.h"

#include "base/text.h"

#include <charconv>

namespace base
{

const Culture& Culture::EnUs()
{
    static const Culture culture;
    return culture;
}

namespace
{

// The significant digits of a positive number, without trailing zeros; the value is 0.DIGITS × 10^point.
struct Digits {
    std::string digits;
    int point = 0;
};

// `value` must be positive and finite. 1234.5 is written as 1.2345 with zeros up to `count` digits
// and e+03, which gives the digits 12345 and point 4, since 0.12345 × 10^4 is the same number.
Digits DigitsOf(double value, int count)
{
    char room[64];
    const char* end = std::to_chars(room, room + sizeof room, value, std::chars_format::scientific, count - 1).ptr;
    const char* e = std::find(static_cast<const char*>(room), end, 'e');
    Digits result;
    for (const char* c = room; c != e; ++c)
        if (*c != '.')
            result.digits += *c;
    int exponent = 0;
    // from_chars takes a minus but no plus, so the plus is skipped.
    std::from_chars(e[1] == '+' ? e + 2 : e + 1, end, exponent);
    result.point = exponent + 1;
    result.digits.erase(result.digits.find_last_not_of('0') + 1);
    return result;
}

// Rounds to `places` decimals, halves up.
void RoundDigits(Digits& d, int places)
{
    // How many digits stay. It is negative if the number lies far below the last place: 0.004 has
    // point -2, so one decimal gives -1 and nothing stays.
    const int keep = d.point + places;
    if (keep >= static_cast<int>(d.digits.size()))
        return;
    const bool up = keep >= 0 && d.digits[static_cast<std::size_t>(keep)] >= '5';
    d.digits.resize(static_cast<std::size_t>(std::max(keep, 0)));
    if (up) {
        std::size_t i = d.digits.size();
        // Nines that are rounded up become zeros, which are left out at the end, so they are cut
        // off and the digit before them is raised: 1299 becomes 13.
        while (i > 0 && d.digits[i - 1] == '9')
            --i;
        d.digits.resize(i);
        if (i > 0)
            ++d.digits[i - 1];
        else {
            // Only nines, or no digits, were left, so the number grows by one place. 9.96 to one
            // decimal keeps 99 and becomes digit 1 with point 2, which is 10.
            d.digits = "1";
            ++d.point;
        }
    }
    d.digits.erase(d.digits.find_last_not_of('0') + 1);
}

// Pads to at least `digits` and never cuts: 5 with two digits and `plus` gives +05.
std::string Exponent(int value, std::size_t digits, bool plus)
{
    std::string number = std::to_string(std::abs(value));
    if (number.size() < digits)
        number.insert(0, digits - number.size(), '0');
    return (value < 0 ? "-" : plus ? "+" : "") + number;
}

std::string General(double value, int digits)
{
    if (std::isnan(value))
        return "NaN";
    if (std::isinf(value))
        return value < 0 ? "-Infinity" : "Infinity";
    // Also turns -0 into "0".
    if (value == 0)
        return "0";
    const Digits d = DigitsOf(std::abs(value), digits);
    std::string text = value < 0 ? "-" : "";
    const int exponent = d.point - 1;
    // With 15 digits, 1E+15 and 1E-05 need an exponent, while 123456789012345 and 0.0001 are
    // written out.
    if (exponent < -4 || exponent >= digits) {
        text += d.digits[0];
        if (d.digits.size() > 1)
            text.append(".").append(d.digits, 1);
        return text + "E" + Exponent(exponent, 2, true);
    }
    const auto size = static_cast<int>(d.digits.size());
    // 0.05 has digit 5 and point -1, so one zero goes between "0." and the digit.
    if (d.point <= 0)
        return text.append("0.").append(static_cast<std::size_t>(-d.point), '0').append(d.digits);
    // A whole number that lost its trailing zeros gets them back: 1200 has digits 12 and point 4.
    if (size <= d.point)
        return text.append(d.digits).append(static_cast<std::size_t>(d.point - size), '0');
    return text.append(d.digits, 0, static_cast<std::size_t>(d.point))
        .append(".")
        .append(d.digits, static_cast<std::size_t>(d.point));
}

}

std::string GeneralText(double value, int digits)
{
    return General(value, digits);
}

std::string GeneralText(float value)
{
    // More digits would show how the float differs from the decimal number: 0.1f as a double is
    // about 0.100000001490116.
    return General(value, 7);
}

std::string FormatNumber(double value, std::string_view pattern, const Culture& culture)
{
    if (!std::isfinite(value))
        return GeneralText(value);
    const std::size_t e = pattern.find('e');
    const std::string_view digits = pattern.substr(0, e);
    const std::size_t dot = digits.find('.');
    const std::string_view whole = digits.substr(0, dot);
    const std::string_view decimals = dot == digits.npos ? std::string_view() : digits.substr(dot + 1);
    // Counts the digit places from `at` to the end of the part. Starting at the first 0 gives the
    // least number of whole digits: 1 for "#,##0", as the comma doesn't count.
    const auto placesFrom = [](std::string_view part, std::size_t at) {
        return at == part.npos ? 0
                               : static_cast<std::size_t>(std::count_if(part.begin() + static_cast<std::ptrdiff_t>(at),
                                     part.end(), [](char c) { return c == '0' || c == '#'; }));
    };
    const std::size_t leastWhole = placesFrom(whole, whole.find('0'));
    const std::size_t lastZero = decimals.rfind('0');
    // Decimals up to the last 0 are always written: 2 for "0.00", 1 for "0.0#", none for "0.##".
    const std::size_t leastDecimals = lastZero == decimals.npos ? 0 : lastZero + 1;

    Digits d;
    // Fifteen digits hide the binary error before the pattern rounds. 1.005 is stored slightly too
    // small, but its digits are 1005, so "0.00" gives 1.01.
    if (value != 0)
        d = DigitsOf(std::abs(value), 15);
    int exponent = 0;
    if (e != pattern.npos && value != 0) {
        // Moves the point so that as many whole digits as the pattern demands, at least one, stand
        // before it. With "0.00e00", 1234.5 gets exponent 3 and point 1, and is written as
        // 1.23e03.
        exponent = d.point - static_cast<int>(std::max<std::size_t>(leastWhole, 1));
        d.point -= exponent;
        const int before = d.point;
        RoundDigits(d, static_cast<int>(decimals.size()));
        // The digit 1 at point 2 then goes back to point 1, so 9.999 with "0.00e00" is written as
        // 1.00e01, not 10.00e00.
        if (d.point > before) { // rounding added a digit: 9.999 became 10
            --d.point;
            ++exponent;
        }
    } else {
        RoundDigits(d, static_cast<int>(decimals.size()));
    }

    std::string front, back;
    for (int i = 0; i < d.point; ++i)
        front += i < static_cast<int>(d.digits.size()) ? d.digits[static_cast<std::size_t>(i)] : '0';
    // A number rounded to nothing has no digits but keeps its point. Without this check, 0.001
    // with "0.##" would leave zeros behind the decimal mark.
    if (!d.digits.empty()) {
        back.assign(static_cast<std::size_t>(std::max(-d.point, 0)), '0');
        if (d.point < static_cast<int>(d.digits.size()))
            back += d.digits.substr(static_cast<std::size_t>(std::max(d.point, 0)));
    }
    if (front.size() < leastWhole)
        front.insert(0, leastWhole - front.size(), '0');
    if (back.size() < leastDecimals)
        back.append(leastDecimals - back.size(), '0');
    if (whole.find(',') != whole.npos)
        for (std::size_t at = front.size(); at > 3; at -= 3)
            front.insert(at - 3, culture.groupMark);

    // What rounds to zero gets no minus: -0.001 with "0.00" is 0.00.
    std::string text = value < 0 && !d.digits.empty() ? "-" : "";
    text += front;
    if (!back.empty())
        text += culture.decimalMark + back;
    if (e != pattern.npos)
        text += "e" + Exponent(exponent, pattern.size() - e - 1, false);
    return text;
}

std::optional<std::int64_t> ParseInteger(std::string_view text)
{
    text = Trim(text);
    // from_chars refuses a plus, so it is removed here, but not before a minus, or "+-5" would
    // pass as -5. Empty text, text after the number and values out of range give no result.
    if (text.starts_with('+') && text.size() > 1 && text[1] != '-')
        text.remove_prefix(1);
    std::int64_t value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(value) : std::nullopt;
}

std::optional<double> ParseReal(std::string_view text)
{
    text = Trim(text);
    if (text.starts_with('+') && text.size() > 1 && text[1] != '-')
        text.remove_prefix(1);
    const bool negative = text.starts_with('-');
    // The text without its minus, so that one test covers both infinities. "-NaN" is refused below
    // because its amount begins with a letter.
    const std::string_view amount = text.substr(negative);
    if (EqualsIgnoringCase(amount, "Infinity"))
        return negative ? -HUGE_VAL : HUGE_VAL;
    if (EqualsIgnoringCase(text, "NaN"))
        return std::numeric_limits<double>::quiet_NaN();
    if (amount.empty() || std::isalpha(static_cast<std::uint8_t>(amount[0])))
        return {}; // "inf", "nan(1)"
    double value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(value) : std::nullopt;
}

std::string HexText(std::uint64_t value, std::size_t digits)
{
    // 64 bits need at most 16 hexadecimal digits.
    char room[16];
    const std::string_view written(room, std::to_chars(room, room + sizeof room, value, 16).ptr);
    // The min keeps the unsigned subtraction from wrapping when the number is longer than
    // `digits`. 255 with 4 digits gives 00FF, with 1 digit FF.
    return ToUpper(std::string(digits - std::min(digits, written.size()), '0').append(written));
}

std::optional<std::uint64_t> ParseHex(std::string_view text)
{
    std::uint64_t value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value, 16);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(value) : std::nullopt;
}

double RoundEven(double value)
{
    const double down = std::floor(value), rest = value - down;
    if (rest != 0.5)
        return rest < 0.5 ? down : down + 1;
    // Works for negative halves too: -2.5 has down -3, which is odd, so the result is -2. 2.5 also
    // gives 2, and 3.5 gives 4.
    return std::fmod(down, 2) == 0 ? down : down + 1;
}

double RoundAway(double value, int decimals)
{
    const double scale = std::pow(10.0, decimals);
    // std::round takes halves away from zero: 12.25 with one decimal is scaled to 122.5, rounded
    // to 123 and becomes 12.3.
    return std::round(value * scale) / scale;
}

std::int64_t ToInt64(double value)
{
    // This is 2^63. The largest int64 has no exact double, so the limit is the first value that no
    // longer fits; casting it would be undefined.
    constexpr double end = 9223372036854775808.0;
    if (std::isnan(value))
        return 0;
    if (value >= end)
        return std::numeric_limits<std::int64_t>::max();
    return value <= -end ? std::numeric_limits<std::int64_t>::min() : static_cast<std::int64_t>(value);
}

}
