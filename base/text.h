#pragma once

#include "base/symbol.h"

// Texts are UTF-8. Functions that count or cut use UTF-16 units, like the limits in the data, and never split a
// character.
namespace base
{

namespace detail
{

// One argument of Concat. Numbers are formatted into its own buffer; texts are only referenced.
struct TextPart {
    TextPart(std::string_view text) : text(text) { }
    TextPart(const std::string& text) : text(text) { }
    TextPart(const char* text) : text(text) { }
    TextPart(Symbol symbol) : text(symbol.Text()) { }
    TextPart(char letter) : text(room, 1) { room[0] = letter; }
    template <class T>
    requires std::is_integral_v<T>
    TextPart(T value)
    {
        if constexpr (std::is_same_v<T, bool>)
            text = value ? "true" : "false";
        else if constexpr (std::is_signed_v<T>)
            Write(static_cast<std::int64_t>(value));
        else
            Write(static_cast<std::uint64_t>(value));
    }
    TextPart(double value);
    TextPart(float value);
    // Other types with a text form, such as amounts; `made` holds it until the text is joined.
    template <class T>
    requires requires(const T& value) { std::string(value.ToString()); }
    TextPart(const T& value, std::string&& made = {}) : text(made = value.ToString())
    {
    }
    TextPart(const TextPart&) = delete;

    void Write(std::int64_t value);
    void Write(std::uint64_t value);

    char room[32];
    std::string_view text;
};

std::string Joined(std::initializer_list<std::string_view> parts);

}

// Joins texts and numbers: Concat("hero ", id, ": ", name).
template <class... T>
std::string Concat(const T&... parts)
{
    return detail::Joined({detail::TextPart(parts).text...});
}

// Reads the character at `at` and moves `at` behind it. U+FFFD for invalid bytes.
char32_t NextCharacter(std::string_view text, std::size_t& at);
void AppendCharacter(std::string& text, char32_t character);
bool IsValidUtf8(std::string_view text);
std::string RepairUtf8(std::string_view text); // replaces each invalid sequence by U+FFFD

std::size_t CountUnits(std::string_view text);
// The longest prefix with at most `units` UTF-16 units.
std::string_view FirstUnits(std::string_view text, std::size_t units);

std::vector<std::string_view> Split(std::string_view text, std::string_view by);
// Joins any list of texts.
template <class Parts>
std::string Join(const Parts& parts, std::string_view with)
{
    std::string text;
    std::string_view between;
    for (const std::string_view part : parts) {
        text.append(between).append(part);
        between = with;
    }
    return text;
}
std::string_view Trim(std::string_view text);
std::string Replace(std::string_view text, std::string_view what, std::string_view with);
// Latin and Cyrillic letters, one to one ("ß" stays).
std::string ToLower(std::string_view text);
std::string ToUpper(std::string_view text);
bool EqualsIgnoringCase(std::string_view a, std::string_view b); // only A to Z

}
