/*
 * Replaces the values of secret keys with three asterisks in one pass from left to right. Each "="
 * or ":" is taken as a possible end of a key: the code looks back for the key and forward for the
 * value. Addresses, JSON and JSON within a JSON string thus go the same way.
 */
#include "engine/network/secrets.h"

#include "base/forward.h"

namespace engine
{

namespace
{

bool IsKeyLetter(char letter)
{
    return std::isalnum(static_cast<unsigned char>(letter)) || letter == '_';
}

bool IsSecret(std::string_view key)
{
    // Longer keys match too, so "access_token" is secret, while "token_id" and "Token" are not.
    static constexpr std::string_view endings[]{
        "hash", "password", "platform_user_id", "token", "ticket", "auth_code", "link_code", "transfer_code"};
    return std::ranges::any_of(endings, [key](std::string_view ending) { return key.ends_with(ending); });
}

// Behind the value that starts at `at`, which a quote may precede. JSON inside JSON has quotes like \".
std::size_t EndOfValue(std::string_view text, std::size_t at, std::string_view quote)
{
    if (quote.empty())
        return std::min(text.find_first_of("&,}] \r\n\t\"", at), text.size());
    // A quote behind a backslash belongs to the value, unless it stands right at the start, where
    // it closes an empty value.
    for (std::size_t end = text.find(quote, at); end != text.npos; end = text.find(quote, end + 1))
        if (end == at || text[end - 1] != '\\')
            return end;
    return text.size();
}

}

std::string WithoutSecrets(std::string_view text)
{
    std::string shown;
    std::size_t copied = 0;
    for (std::size_t sign = text.find_first_of("=:"); sign != text.npos; sign = text.find_first_of("=:", sign + 1)) {
        std::size_t end = sign;
        // The search back stops at copied, so it can't reach into a value that has been replaced.
        while (end > copied && (text[end - 1] == ' ' || text[end - 1] == '"' || text[end - 1] == '\\'))
            --end;
        std::size_t start = end;
        while (start > copied && IsKeyLetter(text[start - 1]))
            --start;
        if (!IsSecret(text.substr(start, end - start)))
            continue;
        std::size_t value = std::min(text.find_first_not_of(" \r\n\t", sign + 1), text.size());
        const std::size_t quote = value;
        while (value < text.size() && text[value] == '\\')
            ++value;
        // Backslashes without a quote after them are part of the value, which then starts where
        // they do.
        value = value < text.size() && text[value] == '"' ? value + 1 : quote;
        // The opening quote is kept: "hash=ab&x=1" becomes "hash=***&x=1", and a quoted value
        // keeps both its quotes.
        shown.append(text, copied, value - copied).append("***");
        copied = EndOfValue(text, value, text.substr(quote, value - quote));
        // The search goes on at the character that ended the value, so signs within the value are
        // passed over.
        sign = copied - 1;
    }
    return shown.append(text, copied);
}

}
