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
        const int digit = c >= '0' && c <= '9'   ? c - '0'
            : (c | 32) >= 'a' && (c | 32) <= 'f' ? (c | 32) - 'a' + 10
                                                 : -1;
        if (digit < 0)
            return {};
        value = value << 4 | static_cast<std::uint32_t>(digit);
    }
    return text.size() == 7 ? base::Color::FromHex(value)
                            : base::Color::FromHex(value >> 8, static_cast<float>(value & 255) / 255);
}

// The marks that are open, the last one in force.
struct Marks {
    std::vector<base::Color> colors;
    std::vector<std::pair<float, bool>> sizes;
    int bold = 0;
    int italic = 0;

    bool Read(std::string_view tag)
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
            const auto size = base::ParseReal(tag.substr(5, tag.size() - 5 - percent));
            if (!size || !(*size > 0 && *size < 1000))
                return false;
            sizes.emplace_back(static_cast<float>(percent ? *size / 100 : *size), !percent);
        } else
            return false;
        return true;
    }

    StyledCharacter Style(char32_t character) const
    {
        StyledCharacter styled{character};
        if (!sizes.empty())
            std::tie(styled.size, styled.absolute) = sizes.back();
        styled.bold = bold > 0;
        styled.italic = italic > 0;
        styled.colored = !colors.empty();
        if (styled.colored)
            styled.color = colors.back();
        return styled;
    }
};

}

void ReadMarkup(std::string_view text, bool rich, std::vector<StyledCharacter>& into)
{
    into.clear();
    if (!rich) {
        for (std::size_t at = 0; at < text.size();)
            into.push_back({base::NextCharacter(text, at)});
        return;
    }
    Marks marks;
    for (std::size_t at = 0; at < text.size();) {
        if (text[at] == '<')
            if (const std::size_t end = text.find('>', at);
                end != text.npos && marks.Read(text.substr(at + 1, end - at - 1))) {
                at = end + 1;
                continue;
            }
        into.push_back(marks.Style(base::NextCharacter(text, at)));
    }
}

}
