/*
 * Parses brace-marked text in one pass into plain text and byte ranges with optional colours. Each
 * round finds an opening and a closing brace, then copies the text before and between them through
 * AppendPlain. A range takes its bounds from the length of the plain text so far, so they hold
 * after signs and braces are gone: "a{b}c" gives "abc" with the range 1 to 2.
 */
#include "engine/display/text/highlighted_text.h"

#include "platform/text/markup.h"

namespace engine
{

using platform::LiteralSign;

namespace
{

std::size_t FindMark(std::string_view text, char mark, std::size_t from)
{
    std::size_t at = text.find(mark, from);
    // A mark directly after a sign is literal, so the search goes on behind it.
    while (at != text.npos && at > 0 && text[at - 1] == LiteralSign)
        at = text.find(mark, at + 1);
    return at;
}

// Leaves out the signs that mark the next character as literal. Those before "<" stay: the layout reads tags, and needs
// them.
void AppendPlain(std::string& plain, std::string_view text)
{
    for (std::size_t i = 0; i < text.size(); ++i)
        if (text[i] != LiteralSign || (i + 1 < text.size() && text[i + 1] == '<'))
            plain += text[i];
}

}

HighlightedText::HighlightedText(std::string_view marked, std::span<const base::Color> colors)
{
    std::size_t at = 0;
    while (true) {
        const std::size_t open = FindMark(marked, '{', at);
        const std::size_t close = open == marked.npos ? open : FindMark(marked, '}', open);
        if (close == marked.npos)
            break;
        AppendPlain(plain, marked.substr(at, open - at));
        Range range{plain.size(), 0, {}};
        AppendPlain(plain, marked.substr(open + 1, close - open - 1));
        range.end = plain.size();
        at = close + 1;
        if (at < marked.size() && marked[at] == '#') {
            std::size_t end = marked.find_first_not_of("0123456789abcdefABCDEF", at + 1);
            end = std::min(end, marked.size());
            range.color = base::Color::Parse(marked.substr(at, end - at));
            // If parsing fails, the "#" and its digits stay in the text.
            if (range.color)
                at = end;
        }
        // Ranges with their own colour count too: in "{a}#hex{b}", b takes the second colour of
        // the list.
        if (!range.color && ranges.size() < colors.size())
            range.color = colors[ranges.size()];
        ranges.push_back(range);
    }
    AppendPlain(plain, marked.substr(at));
}

}
