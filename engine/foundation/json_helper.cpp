/*
 * Copies the text one character at a time and adds breaks and spaces around punctuation outside
 * strings. Nothing is parsed or validated, and whitespace already present is kept.
 */
#include "engine/foundation/json_helper.h"

namespace engine
{

std::string JSONHelper::FormatJson(std::string_view text)
{
    std::string result;
    std::size_t level = 0;
    bool inText = false, escaped = false;
    const auto newLine = [&] { result.append("\n").append(level * 4, ' '); };
    for (const char c : text) {
        if (!inText && (c == '}' || c == ']')) {
            // Stays at 0 for a surplus closing bracket, as the unsigned level would otherwise wrap
            // to a huge indentation.
            level -= level > 0;
            newLine();
        }
        result += c;
        if (c == '"' && !escaped)
            inText = !inText;
        // A backslash that is itself escaped escapes nothing, so a quote after two backslashes
        // ends the string.
        escaped = c == '\\' && !escaped;
        if (inText)
            continue;
        if (c == '{' || c == '[') {
            ++level;
            newLine();
        } else if (c == ',') {
            newLine();
        } else if (c == ':') {
            result += ' ';
        }
    }
    return result;
}

}
