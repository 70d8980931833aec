/*
 * Walks UTF-8 texts and does the common work on them: checking, repairing, measuring, cutting,
 * splitting and changing case. NextCharacter is the centre: whatever looks at characters calls it
 * until `at` reaches the end, and whatever rebuilds a text writes them back with AppendCharacter.
 * A broken byte is read as U+FFFD and the walk goes on, so these loops end on any input. Split,
 * Trim and FirstUnits return views into the text they were given, which has to outlive them.
 */
#include "base/text.h"

#include "base/number.h"

#include <charconv>

namespace base
{

detail::TextPart::TextPart(double value)
{
    // `written` is gone when the constructor ends, so the view has to point to the copy in `room`.
    const std::string written = GeneralText(value);
    text = {room, written.copy(room, sizeof room)};
}

detail::TextPart::TextPart(float value)
{
    const std::string written = GeneralText(value);
    text = {room, written.copy(room, sizeof room)};
}

void detail::TextPart::Write(std::int64_t value)
{
    // to_chars adds no zero at the end; the length comes from where it stopped. The longest number
    // has 20 characters, so `room` suffices.
    text = {room, static_cast<std::size_t>(std::to_chars(room, room + sizeof room, value).ptr - room)};
}

void detail::TextPart::Write(std::uint64_t value)
{
    text = {room, static_cast<std::size_t>(std::to_chars(room, room + sizeof room, value).ptr - room)};
}

std::string detail::Joined(std::initializer_list<std::string_view> parts)
{
    std::size_t size = 0;
    for (const std::string_view part : parts)
        size += part.size();
    std::string text;
    text.reserve(size);
    for (const std::string_view part : parts)
        text += part;
    return text;
}

char32_t NextCharacter(std::string_view text, std::size_t& at)
{
    constexpr char32_t broken = 0xFFFD;
    // Needs `at` < text.size(). Moving on before any check makes a broken sequence cost exactly
    // one byte.
    const auto first = static_cast<std::uint8_t>(text[at++]);
    if (first < 0x80)
        return first;
    const int more = first >= 0xF0 && first < 0xF5 ? 3 : first >= 0xE0 ? 2 : 1;
    // 0x80 to 0xBF only continue a character, 0xC0 and 0xC1 could only begin one written too long,
    // and from 0xF5 on it would lie above 0x10FFFF.
    if (first < 0xC2 || first >= 0xF5)
        return broken;
    // Keeps the payload bits of the first byte. E2 82 AC has `more` 2: 0xE2 & 0x0F is 2, then
    // 0x82, then 0x20AC.
    char32_t character = first & (0x3F >> more);
    std::size_t next = at;
    for (int i = 0; i < more; ++i, ++next) {
        if (next >= text.size() || (static_cast<std::uint8_t>(text[next]) & 0xC0) != 0x80)
            return broken;
        character = character << 6 | (static_cast<std::uint8_t>(text[next]) & 0x3F);
    }
    // Rejects characters written with more bytes than they need: E0 80 80 would give 0, which is
    // below 0x800. Halves of UTF-16 pairs are no characters either.
    static constexpr char32_t least[] = {0, 0x80, 0x800, 0x10000};
    if (character < least[more] || character > 0x10FFFF || (character >= 0xD800 && character < 0xE000))
        return broken;
    at = next;
    return character;
}

void AppendCharacter(std::string& text, char32_t c)
{
    const auto add = [&](char32_t byte) { text += static_cast<char>(byte); };
    if (c < 0x80) {
        add(c);
    } else if (c < 0x800) {
        add(0xC0 | c >> 6);
        add(0x80 | (c & 0x3F));
    } else if (c < 0x10000) {
        add(0xE0 | c >> 12);
        add(0x80 | (c >> 6 & 0x3F));
        add(0x80 | (c & 0x3F));
    } else {
        add(0xF0 | c >> 18);
        add(0x80 | (c >> 12 & 0x3F));
        add(0x80 | (c >> 6 & 0x3F));
        add(0x80 | (c & 0x3F));
    }
}

bool IsValidUtf8(std::string_view text)
{
    for (std::size_t at = 0; at < text.size();) {
        const std::size_t start = at;
        // A valid U+FFFD has three bytes; if one byte was read, it is invalid.
        if (NextCharacter(text, at) == 0xFFFD && at - start == 1)
            return false;
    }
    return true;
}

std::string RepairUtf8(std::string_view text)
{
    std::string repaired;
    repaired.reserve(text.size());
    for (std::size_t at = 0; at < text.size();)
        AppendCharacter(repaired, NextCharacter(text, at));
    return repaired;
}

std::size_t CountUnits(std::string_view text)
{
    std::size_t units = 0;
    for (std::size_t at = 0; at < text.size();)
        units += NextCharacter(text, at) >= 0x10000 ? 2 : 1;
    return units;
}

std::string_view FirstUnits(std::string_view text, std::size_t units)
{
    for (std::size_t at = 0; at < text.size();) {
        const std::size_t start = at;
        const std::size_t needed = NextCharacter(text, at) >= 0x10000 ? 2 : 1;
        // A character that needs two units isn't cut in half: with 2 units, a letter and an emoji
        // give the letter alone.
        if (needed > units)
            return text.substr(0, start);
        units -= needed;
    }
    return text;
}

std::vector<std::string_view> Split(std::string_view text, std::string_view by)
{
    std::vector<std::string_view> parts;
    parts.reserve(4);
    for (;;) {
        // Without a separator the whole text is the only part. "a,,b" by "," gives "a", "" and
        // "b".
        const std::size_t end = by.empty() ? text.npos : text.find(by);
        parts.push_back(text.substr(0, end));
        if (end == text.npos)
            return parts;
        text.remove_prefix(end + by.size());
    }
}

std::string_view Trim(std::string_view text)
{
    constexpr std::string_view white = " \t\r\n\v\f";
    const std::size_t first = text.find_first_not_of(white);
    return first == text.npos ? std::string_view() : text.substr(first, text.find_last_not_of(white) - first + 1);
}

std::string Replace(std::string_view text, std::string_view what, std::string_view with)
{
    std::string result;
    for (;;) {
        // An empty `what` would be found at 0 forever. Inserted text isn't searched again: "aaa"
        // with "aa" replaced by "a" gives "aa".
        const std::size_t found = what.empty() ? text.npos : text.find(what);
        result += text.substr(0, found);
        if (found == text.npos)
            return result;
        result += with;
        text.remove_prefix(found + what.size());
    }
}

namespace
{

// Ranges of letters whose lower case is `by` characters later. Where `by` is 1, upper and lower case alternate.
struct Letters {
    char32_t first, last;
    char32_t by;
};
// The gaps matter: 0xD7 is the multiplication sign, and alternating ranges start anew where the
// upper case letters change between even and odd.
constexpr Letters alphabets[] = {{'A', 'Z', 32}, {0xC0, 0xD6, 32}, {0xD8, 0xDE, 32}, {0x100, 0x12E, 1},
    {0x132, 0x136, 1}, {0x139, 0x147, 1}, {0x14A, 0x176, 1}, {0x179, 0x17D, 1}, {0x400, 0x40F, 80}, {0x410, 0x42F, 32}};
constexpr char32_t capitalY = 0x178, smallY = 0xFF; // Ÿ and ÿ are far apart

char32_t Lower(char32_t c)
{
    for (const auto& [first, last, by] : alphabets)
        if (c >= first && c <= last && (by != 1 || (c - first) % 2 == 0))
            return c + by;
    return c == capitalY ? smallY : c;
}

char32_t Upper(char32_t c)
{
    for (const auto& [first, last, by] : alphabets)
        if (c >= first + by && c <= last + by && (by != 1 || (c - first) % 2 == 1))
            return c - by;
    return c == smallY ? capitalY : c;
}

std::string Changed(std::string_view text, char32_t (*change)(char32_t))
{
    std::string result;
    result.reserve(text.size());
    for (std::size_t at = 0; at < text.size();)
        AppendCharacter(result, change(NextCharacter(text, at)));
    return result;
}

}

std::string ToLower(std::string_view text)
{
    return Changed(text, Lower);
}

std::string ToUpper(std::string_view text)
{
    return Changed(text, Upper);
}

bool EqualsIgnoringCase(std::string_view a, std::string_view b)
{
    // Works on bytes; those of other letters are all above 0x7F and must be the same in both.
    const auto small = [](char c) { return c >= 'A' && c <= 'Z' ? c + 32 : c; };
    return std::equal(a.begin(), a.end(), b.begin(), b.end(), [&](char x, char y) { return small(x) == small(y); });
}

}
