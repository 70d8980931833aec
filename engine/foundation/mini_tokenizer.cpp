/*
 * Cuts one token at a time off the front of the remaining text. Next skips white space, then asks
 * the length functions in turn; each returns how many bytes its kind of token takes at the start,
 * or 0 if none begins there, and the first nonzero answer wins. When the text runs out or nothing
 * matches, Stop empties the rest, so further calls keep giving End.
 */
#include "engine/foundation/mini_tokenizer.h"

#include "base/text.h"

namespace engine
{

namespace
{

bool IsDigit(char c)
{
    return c >= '0' && c <= '9';
}

bool IsSpace(char32_t c)
{
    return c == ' ' || (c >= '\t' && c <= '\r') || c == 0x85 || c == 0xA0 || c == 0x1680 || (c >= 0x2000 && c <= 0x200A)
        || c == 0x2028 || c == 0x2029 || c == 0x202F || c == 0x205F || c == 0x3000;
}

// Beyond ASCII all is a letter that isn't a sign.
bool IsLetter(char32_t c)
{
    if (c < 0x80)
        return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
    return c == 0xAA || c == 0xB5 || c == 0xBA
        || (c >= 0xC0 && c != 0xD7 && c != 0xF7 && !(c >= 0x2000 && c < 0x2C00) && !(c >= 0x3000 && c <= 0x3020)
            && c < 0xE000);
}

std::size_t LengthOfSign(std::string_view text)
{
    // Longer signs go first, or ">=" would be split. A lone "=", "&" or "|" is no sign and ends
    // the text.
    for (const std::string_view sign : {">=", "<=", "==", "!=", "&&", "||"})
        if (text.starts_with(sign))
            return 2;
    return std::string_view("(,)!+-*/><").find(text[0]) != std::string_view::npos;
}

std::size_t LengthOfDigits(std::string_view text, std::size_t from)
{
    std::size_t end = from;
    while (end < text.size() && IsDigit(text[end]))
        ++end;
    return end - from;
}

std::size_t LengthOfNumber(std::string_view text)
{
    const std::size_t whole = LengthOfDigits(text, 0);
    // A point belongs to the number only if a digit follows: "12.5" gives 4, "12." gives 2.
    if (whole == 0 || whole == text.size() || text[whole] != '.')
        return whole;
    const std::size_t decimals = LengthOfDigits(text, whole + 1);
    return decimals > 0 ? whole + 1 + decimals : whole;
}

std::size_t LengthOfText(std::string_view text)
{
    // Without a closing backtick the text takes all that is left, as the minimum turns npos into
    // the last index.
    return text[0] == '`' ? std::min(text.find('`', 1), text.size() - 1) + 1 : 0;
}

std::size_t LengthOfName(std::string_view text)
{
    std::size_t end = 0;
    // end moves on only after a character is accepted, so a break leaves it before the rejected
    // one.
    for (std::size_t at = 0; at < text.size(); end = at) {
        const char32_t c = base::NextCharacter(text, at);
        if (!IsLetter(c) && (end == 0 || (c != '_' && !(c >= '0' && c <= '9'))))
            break;
    }
    return end;
}

}

void MiniTokenizer::Next()
{
    for (std::size_t at = 0; !rest.empty() && IsSpace(base::NextCharacter(rest, at)); at = 0)
        rest.remove_prefix(at);
    if (!rest.empty())
        for (const auto& [length, found] :
            {std::pair(&LengthOfSign, Kind::Sign), std::pair(&LengthOfNumber, Kind::Number),
                std::pair(&LengthOfText, Kind::Text), std::pair(&LengthOfName, Kind::Name)})
            if (const std::size_t size = length(rest)) {
                token = rest.substr(0, size);
                kind = found;
                rest.remove_prefix(size);
                return;
            }
    Stop();
}

void MiniTokenizer::Stop()
{
    rest = token = {};
    kind = Kind::End;
}

}
