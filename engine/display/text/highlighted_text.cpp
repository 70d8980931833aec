#include "engine/display/text/highlighted_text.h"

namespace engine
{

HighlightedText::HighlightedText(std::string_view marked, std::span<const base::Color> colors)
{
    std::size_t at = 0;
    while (true) {
        const std::size_t open = marked.find('{', at);
        const std::size_t close = open == marked.npos ? open : marked.find('}', open);
        if (close == marked.npos)
            break;
        plain += marked.substr(at, open - at);
        Range range{plain.size(), plain.size() + close - open - 1, {}};
        plain += marked.substr(open + 1, close - open - 1);
        at = close + 1;
        if (at < marked.size() && marked[at] == '#') {
            std::size_t end = marked.find_first_not_of("0123456789abcdefABCDEF", at + 1);
            end = std::min(end, marked.size());
            range.color = base::Color::Parse(marked.substr(at, end - at));
            if (range.color)
                at = end;
        }
        if (!range.color && ranges.size() < colors.size())
            range.color = colors[ranges.size()];
        ranges.push_back(range);
    }
    plain += marked.substr(at);
}

}
