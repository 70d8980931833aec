/*
 * Fills marks into a text in one pass from left to right, copying a single byte wherever no mark
 * begins.
 */
#include "engine/core/text_defines.h"

namespace engine
{

std::string FillMarks(std::string_view rest, std::span<const TextMark> marks)
{
    std::string text;
    while (!rest.empty()) {
        const TextMark* found = nullptr;
        // Of equal marks the first counts.
        for (const TextMark& each : marks)
            if (rest.starts_with(each.mark) && (!found || each.mark.size() > found->mark.size()))
                found = &each;
        text += found ? std::string_view(found->value) : rest.substr(0, 1);
        rest.remove_prefix(found ? found->mark.size() : 1);
    }
    return text;
}

}
