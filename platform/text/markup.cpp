/*
 * Reads a text one character at a time and keeps track of the open tags in between. Read changes
 * the counters and stacks of open tags, and CurrentStyle turns them into an index into the shared
 * list of styles. Anything that isn't a valid tag stays in the text.
 */
#include "platform/text/markup.h"

#include "base/number.h"
#include "base/text.h"

namespace platform
{

namespace
{

std::optional<base::Color> ReadColor(std::string_view text)
{
    if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9))
        return {};
    std::uint32_t value = 0;
    for (const char c : text.substr(1)) {
        // Setting bit 32 makes letters lower-case, so 'F' and 'f' both give 15.
        const int digit = c >= '0' && c <= '9'   ? c - '0'
            : (c | 32) >= 'a' && (c | 32) <= 'f' ? (c | 32) - 'a' + 10
                                                 : -1;
        if (digit < 0)
            return {};
        value = value << 4 | static_cast<std::uint32_t>(digit);
    }
    // With eight digits the last two are the opacity: #FF000080 gives the colour FF0000 and 128 /
    // 255, about 0.5.
    return text.size() == 7 ? base::Color::FromHex(value)
                            : base::Color::FromHex(value >> 8, static_cast<float>(value & 255) / 255);
}

}

Markup::Markup(std::string_view text, std::vector<TextStyle>& styles) : text(text), styles(styles)
{
    // Index 0 is thus the plain style, which CurrentStyle also falls back on.
    styles.assign(1, {});
}

bool Markup::Next(char32_t& character, std::uint16_t& style)
{
    // Takes several tags in a row. At the first invalid one the loop ends, and its '<' is returned
    // as a character.
    while (at < text.size() && text[at] == '<') {
        const std::string_view tag = text.substr(at + 1, 20); // longer than any supported tag
        const std::size_t end = tag.find('>');
        if (end == tag.npos || !Read(tag.substr(0, end)))
            break;
        // Skips both brackets too: for "<b>", end is 1 and the position moves by 3.
        at += end + 2;
        current = CurrentStyle();
    }
    // Comes after the tags, so a '<' behind the sign is no longer examined.
    if (at < text.size() && text[at] == LiteralSign)
        ++at;
    if (at >= text.size())
        return false;
    character = base::NextCharacter(text, at);
    style = current;
    return true;
}

// An end tag without an open one is refused and therefore shown.
bool Markup::Read(std::string_view tag)
{
    if (tag == "b" || tag == "i")
        ++(tag == "b" ? bold : italic);
    else if (tag == "/b" && bold > 0)
        --bold;
    else if (tag == "/i" && italic > 0)
        --italic;
    else if (tag == "/color" && !colors.empty())
        colors.pop_back();
    else if (tag == "/size" && !sizes.empty())
        sizes.pop_back();
    else if (tag.starts_with("color=")) {
        const auto color = ReadColor(tag.substr(6));
        if (!color)
            return false;
        colors.push_back(*color);
    } else if (tag.starts_with("size=")) {
        const bool percent = tag.ends_with('%');
        // Leaves out the percent sign: "size=50%" yields "50" and then 0.5.
        const auto size = base::ParseReal(tag.substr(5, tag.size() - 5 - percent));
        // Written as a negation so that NaN is refused as well.
        if (!size || !(*size > 0 && *size < 1000))
            return false;
        sizes.emplace_back(static_cast<float>(percent ? *size / 100 : *size), !percent);
    } else
        return false;
    return true;
}

std::uint16_t Markup::CurrentStyle()
{
    TextStyle wanted;
    if (!sizes.empty())
        std::tie(wanted.size, wanted.absolute) = sizes.back();
    wanted.bold = bold > 0;
    wanted.italic = italic > 0;
    if (!colors.empty())
        wanted.color = colors.back();
    const auto known = std::find(styles.begin(), styles.end(), wanted);
    if (known != styles.end())
        return static_cast<std::uint16_t>(known - styles.begin());
    // Indices have 16 bits. Once the list is full, further new styles appear plain.
    if (styles.size() > 0xFFFF)
        return 0;
    styles.push_back(wanted);
    return static_cast<std::uint16_t>(styles.size() - 1);
}

}
