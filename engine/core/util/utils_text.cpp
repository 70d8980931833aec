/*
 * Converts names, colours, Json values and exceptions to other forms. Names and texts are handled
 * as UTF-8, by whole characters where letters are raised and by bytes where only ASCII marks
 * matter. Both colour parsers strip prefixes, read four channels through one helper and differ in
 * channel order and in their answer to invalid text. Json copies and exception reports are built
 * by recursion, the latter with a depth limit.
 */
#include "engine/core/util/utils_text.h"

#include "base/log.h"
#include "base/number.h"
#include "base/type_name.h"
#include "engine/core/util/color_ext.h"

namespace engine::Utils
{

namespace
{

// Reads the next character as a part of the text.
std::string_view Character(std::string_view text, std::size_t& at)
{
    const std::size_t start = at;
    base::NextCharacter(text, at);
    return text.substr(start, at - start);
}

bool IsCapitalOrDigit(char c)
{
    return (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9');
}

// Letters, digits and "_", of every script.
bool IsWordCharacter(char c)
{
    // Bytes from 0x80 up belong to multi-byte UTF-8 characters and count as letters without being
    // decoded.
    return IsCapitalOrDigit(c) || (c >= 'a' && c <= 'z') || c == '_' || static_cast<std::uint8_t>(c) >= 0x80;
}

// Whether the text consists of words joined by these marks.
bool IsWords(std::string_view text, std::string_view marks)
{
    bool inWord = false;
    for (const char c : text) {
        // A mark is accepted only right after a word character, so ".a" and "a..b" fail.
        if (!IsWordCharacter(c) && (!inWord || marks.find(c) == marks.npos))
            return false;
        inWord = IsWordCharacter(c);
    }
    // False for an empty text and for one that ends with a mark.
    return inWord;
}

// Removes "#", "0x" and optionally "0X" anywhere in the text.
std::string PlainDigits(std::string_view text, bool capitalX)
{
    std::string digits = base::Replace(base::Replace(text, "#", ""), "0x", "");
    return capitalX ? base::Replace(digits, "0X", "") : digits;
}

// Red first; alpha is 1 if there are only six digits.
std::optional<std::array<float, 4>> Channels(std::string_view digits)
{
    const auto value = digits.size() == 6 || digits.size() == 8 ? base::ParseHex(digits) : std::nullopt;
    if (!value)
        return {};
    // Six digits are moved up to make room for an opaque alpha: FF8000 becomes FF8000FF.
    const std::uint64_t bits = digits.size() == 6 ? *value << 8 | 255 : *value;
    std::array<float, 4> channels;
    for (std::size_t i = 0; i < 4; ++i)
        channels[i] = static_cast<float>(bits >> (24 - 8 * i) & 255) / 255;
    return channels;
}

std::string Describe(const std::exception& exception, int depth)
{
    constexpr int mostNested = 3;
    // Ends the recursion. A fourth exception in the chain adds only empty brackets to the report.
    if (depth >= mostNested)
        return {};
    std::string text
        = base::Concat("Type: ", base::TypeName(typeid(exception).name()), "\nMessage: ", exception.what());
    // rethrow_if_nested does nothing without a nested exception, so the catch blocks run only for
    // a cause. One that isn't a std::exception ends the chain silently.
    try {
        std::rethrow_if_nested(exception);
    } catch (const std::exception& inner) {
        text += base::Concat("\nInner Exception:[\n", Describe(inner, depth + 1), "]");
    } catch (...) {
    }
    return text;
}

}

std::string ToCamelCase(std::string_view input, bool firstUpper)
{
    std::string text;
    for (std::size_t at = 0; at < input.size();) {
        // Must be read before Character moves `at` on.
        const bool raised = firstUpper && at == 0;
        std::string_view letter = Character(input, at);
        // The underscore is dropped and the character after it raised, even if that is another
        // underscore: "a__b" becomes "A_b" with firstUpper. An underscore at the end is kept.
        if (!raised && letter == "_" && at < input.size())
            text += base::ToUpper(Character(input, at));
        else
            text += raised ? base::ToUpper(letter) : std::string(letter);
    }
    return text;
}

std::string ToUnderlineCase(std::string_view input)
{
    std::string text;
    for (std::size_t i = 0; i < input.size(); ++i) {
        // Only the start of a run of capitals or digits gets an underscore, so "HTTPServer"
        // becomes "httpserver".
        if (i > 0 && IsCapitalOrDigit(input[i]) && !IsCapitalOrDigit(input[i - 1]))
            text += '_';
        text += input[i];
    }
    return base::ToLower(text);
}

std::string Capitalized(std::string_view text)
{
    std::size_t at = 0;
    const std::string_view first = text.empty() ? text : Character(text, at);
    return base::ToUpper(first).append(text.substr(at));
}

std::string TuncateString(std::string_view text, std::int32_t numCharactersToShow)
{
    const std::string_view start = base::FirstUnits(text, static_cast<std::size_t>(std::max(numCharactersToShow, 0)));
    // Equal sizes mean that nothing was cut. Trimming avoids a gap before the dots, as in
    // "Hello..." for a cut after "Hello ".
    return start.size() == text.size() ? std::string(text) : base::Concat(base::Trim(start), "...");
}

// The lines are views into `input`, whose text must outlive them. Empty lines between breaks are
// kept: "a\n\nb" gives three.
std::vector<std::string_view> GetLines(std::string_view input)
{
    std::vector<std::string_view> lines;
    while (!input.empty()) {
        const std::size_t end = std::min(input.find_first_of("\r\n"), input.size());
        lines.push_back(input.substr(0, end));
        input.remove_prefix(end);
        // "\r\n" is removed as one break, otherwise it would add an empty line.
        if (!input.empty())
            input.remove_prefix(input.starts_with("\r\n") ? 2 : 1);
    }
    return lines;
}

bool IsValidEmail(std::string_view email)
{
    const std::size_t at = email.find('@');
    if (at == email.npos)
        return false;
    const std::string_view domain = email.substr(at + 1);
    // A second "@" ends up in the domain and fails there, as it is neither a word character nor an
    // allowed mark.
    return IsWords(email.substr(0, at), "-+.'") && IsWords(domain, "-.") && domain.find('.') != domain.npos;
}

base::Color HexColor(std::string_view text)
{
    const std::string digits = PlainDigits(text, true);
    const auto c = Channels(digits);
    if (!c) {
        base::Log::Error(base::Concat("Invalid color string: ", text));
        return base::Color::White;
    }
    // With eight digits the first channel read is alpha, so the others move by one: 80FF0000 is
    // red with an alpha of 128 / 255.
    return digits.size() == 6 ? base::Color{(*c)[0], (*c)[1], (*c)[2], 1}
                              : base::Color{(*c)[1], (*c)[2], (*c)[3], (*c)[0]};
}

base::Color HexToColor(std::string_view text)
{
    const auto c = Channels(PlainDigits(text, false));
    return c ? base::Color{(*c)[0], (*c)[1], (*c)[2], (*c)[3]} : base::Color::Black;
}

base::Color MultSaturation(const base::Color& color, float factor)
{
    base::Color::Hsv hsv = color.ToHsv();
    hsv.s *= factor;
    return base::Color::FromHsv(hsv);
}

base::Color MultValue(const base::Color& color, float factor)
{
    base::Color::Hsv hsv = color.ToHsv();
    hsv.v *= factor;
    return ColorExt::Min(base::Color::FromHsv(hsv), base::Color::White);
}

base::Json CopyObject(const base::Json& value)
{
    // Anything but a dictionary is returned as it is, so null entries of dictionaries inside lists
    // stay.
    const base::Json::Dictionary* members = value.AsDictionary();
    if (!members)
        return value;
    base::Json::Dictionary copy;
    copy.Reserve(members->Count());
    for (const auto& [key, member] : *members)
        if (!member.IsNothing())
            copy.Add(key, CopyObject(member));
    return copy;
}

base::Json JoinObjects(const base::Json& a, const base::Json& b)
{
    base::Json::Dictionary joined;
    // The order makes b win. Only the top level is merged: {x: {p: 1}} and {x: {q: 2}} give {x:
    // {q: 2}}.
    for (const base::Json* each : {&a, &b})
        if (const base::Json::Dictionary* members = each->AsDictionary())
            for (const auto& [key, value] : *members)
                joined[key] = value;
    return joined;
}

std::string ExceptionFormatter(const std::exception& exception)
{
    return Describe(exception, 0);
}

std::string ExceptionFormatter(const std::exception_ptr& exception)
{
    // The exception behind the pointer can only be reached by throwing it again. The pointer must
    // not be null.
    try {
        std::rethrow_exception(exception);
    } catch (const std::exception& known) {
        return ExceptionFormatter(known);
    } catch (...) {
        return "Type: unknown";
    }
}

}
