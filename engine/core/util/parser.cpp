/*
 * Checks the operator sets of an expression language and cuts expression text into tokens, bracket
 * contents and arguments. The reader works on views of the caller's text, which must outlive them,
 * and trims the rest after each read, so that its first character starts the next token.
 */
#include "engine/core/util/parser.h"

#include "base/text.h"

#include <stdexcept>

namespace engine
{

ParseParams::ParseParams(std::string_view binaryOps, std::string_view unaryOps, bool allowListTokens)
    : binaryOps(binaryOps),
      unaryOps(unaryOps),
      allowListTokens(allowListTokens)
{
    if (binaryOps.find_first_of(unaryOps) != binaryOps.npos
        || base::Concat(binaryOps, unaryOps).find_first_of("(),") != std::string::npos)
        throw std::invalid_argument("binaryOps and unaryOps may not overlap, or contain ( or )");
}

namespace Parser::detail
{

namespace
{

// Position of the first of these characters outside of brackets; the end if there is none.
std::size_t FindOutside(std::string_view text, std::string_view letters)
{
    // A letter is tested before the depth changes, so a closing bracket at depth 0 can itself be
    // found: in "b(c)d)" the search for ) gives 5.
    std::size_t depth = 0;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (depth == 0 && letters.find(text[i]) != letters.npos)
            return i;
        depth += text[i] == '(';
        // A stray ) must not take the unsigned depth below 0.
        depth -= text[i] == ')' && depth > 0;
    }
    return text.npos;
}

}

Reader::Reader(const ParseParams& params, std::string_view text) : params(params), rest(base::Trim(text)) { }

std::string_view Reader::NextToken()
{
    std::size_t length = 0;
    while (length < rest.size() && !params.EndsName(rest[length])
        && !std::isspace(static_cast<std::uint8_t>(rest[length])))
        ++length;
    // An operator or bracket stops the loop at length 0 and still forms a token of one character,
    // while an empty rest gives an empty token.
    const std::string_view token = rest.substr(0, std::max<std::size_t>(length, 1));
    rest = base::Trim(rest.substr(token.size()));
    return token;
}

std::optional<std::string_view> Reader::UntilClosed()
{
    const std::size_t end = FindOutside(rest, ")");
    if (end == rest.npos)
        return {};
    const std::string_view inside = base::Trim(rest.substr(0, end));
    rest = base::Trim(rest.substr(end + 1));
    return inside;
}

std::string Reader::NextWords(std::string_view first)
{
    // Words are joined by one space, whatever white space stood between them.
    std::string words(first);
    while (!rest.empty() && !params.EndsName(rest[0]))
        words.append(" ").append(NextToken());
    return words;
}

std::optional<std::string_view> Reader::NextArgument(std::optional<std::string_view>& inside)
{
    if (!inside)
        return {};
    // Only a missing comma ends the list, so "a," gives "a" and then an empty argument.
    const std::size_t end = FindOutside(*inside, ",");
    const std::string_view argument = base::Trim(inside->substr(0, end));
    if (end == inside->npos)
        inside.reset();
    else
        inside->remove_prefix(end + 1);
    return argument;
}

}

}
