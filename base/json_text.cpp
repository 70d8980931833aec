#include "base/json.h"
#include "base/number.h"
#include "base/text.h"

#include <charconv>
#include <simdjson.h>

namespace base
{

namespace
{

using namespace simdjson;

constexpr int mostNested = 200;

struct Broken {
    std::string reason;
};

[[noreturn]] void Fail(std::string reason)
{
    throw Broken{std::move(reason)};
}

template <class T>
T Checked(simdjson_result<T>&& result)
{
    if (result.error())
        Fail(error_message(result.error()));
    return std::move(result).value_unsafe();
}

// Whether the token is a number by JSON's grammar, and whether a whole one.
bool IsNumber(std::string_view token, bool& whole)
{
    std::size_t i = token.starts_with('-') ? 1 : 0;
    const auto digits = [&] {
        const std::size_t start = i;
        while (i < token.size() && token[i] >= '0' && token[i] <= '9')
            ++i;
        return i - start;
    };
    const std::size_t first = i, count = digits();
    if (count == 0 || (count > 1 && token[first] == '0'))
        return false;
    whole = i == token.size();
    if (i < token.size() && token[i] == '.') {
        ++i;
        if (digits() == 0)
            return false;
    }
    if (i < token.size() && (token[i] | 32) == 'e') {
        ++i;
        if (i < token.size() && (token[i] == '+' || token[i] == '-'))
            ++i;
        if (digits() == 0)
            return false;
    }
    return i == token.size();
}

Json ReadScalar(std::string_view token)
{
    token = Trim(token);
    if (token == "null")
        return {};
    if (token == "true" || token == "false")
        return token[0] == 't';
    bool whole = false;
    if (!IsNumber(token, whole))
        Fail(Concat("not a value: ", token.substr(0, 20)));
    const char* end = token.data() + token.size();
    if (whole) {
        std::int64_t value;
        if (std::from_chars(token.data(), end, value).ec == std::errc())
            return value;
        return token; // an amount beyond 64 bits: its digits matter
    }
    double value;
    if (std::from_chars(token.data(), end, value).ec == std::errc())
        return value;
    return token;
}

// Half of a pair in "\u" form has no meaning alone: U+FFFD takes its place.
std::string Unescaped(std::string_view token)
{
    token = Trim(token);
    token = token.substr(1, token.size() - 2);
    std::string text;
    for (std::size_t i = 0; i < token.size(); ++i) {
        if (token[i] != '\\') {
            text += token[i];
            continue;
        }
        const char kind = i + 1 < token.size() ? token[++i] : '\0';
        static constexpr std::string_view kinds = "\"\\/bfnrt", letters = "\"\\/\b\f\n\r\t";
        if (const std::size_t known = kinds.find(kind); known != kinds.npos) {
            text += letters[known];
            continue;
        }
        const auto unit = [&](std::size_t at) -> std::optional<char32_t> {
            std::uint32_t value = 0;
            if (at + 4 > token.size()
                || std::from_chars(token.data() + at, token.data() + at + 4, value, 16).ptr != token.data() + at + 4)
                return {};
            return value;
        };
        const auto first = kind == 'u' ? unit(i + 1) : std::nullopt;
        if (!first)
            Fail("broken escape in a text");
        i += 4;
        char32_t character = *first;
        if (character >= 0xD800 && character < 0xDC00 && token.substr(i + 1, 2) == "\\u")
            if (const auto second = unit(i + 3); second && *second >= 0xDC00 && *second < 0xE000) {
                character = 0x10000 + ((character - 0xD800) << 10) + (*second - 0xDC00);
                i += 6;
            }
        AppendCharacter(text, character >= 0xD800 && character < 0xE000 ? 0xFFFD : character);
    }
    return text;
}

Json ReadText(ondemand::value value)
{
    const std::string_view token = value.raw_json_token();
    std::string_view text;
    if (value.get_string().get(text) == SUCCESS)
        return text;
    return Unescaped(token);
}

// What is read of lists and dictionaries that haven't ended, so that each is made once and of the right size.
struct Unfinished {
    std::vector<Json> elements;
    std::vector<std::pair<JsonKey, Json>> members;
};

Json ReadValue(ondemand::value value, int depth, Unfinished& unfinished);

template <class Container>
Json ReadContainer(Container&& value, ondemand::json_type type, int depth, Unfinished& unfinished)
{
    if (depth > mostNested)
        Fail("nested too deeply");
    if (type == ondemand::json_type::array) {
        auto& elements = unfinished.elements;
        const auto first = static_cast<std::ptrdiff_t>(elements.size());
        for (auto element : Checked(value.get_array()))
            elements.push_back(ReadValue(Checked(std::move(element)), depth + 1, unfinished));
        Json::List list(std::move_iterator(elements.begin() + first), std::move_iterator(elements.end()));
        elements.erase(elements.begin() + first, elements.end());
        return list;
    }
    auto& members = unfinished.members;
    const std::size_t first = members.size();
    for (auto result : Checked(value.get_object())) {
        ondemand::field field = Checked(std::move(result));
        JsonKey key(Checked(field.unescaped_key()));
        Json member = ReadValue(field.value(), depth + 1, unfinished);
        members.emplace_back(std::move(key), std::move(member));
    }
    Json::Dictionary dictionary;
    dictionary.Reserve(members.size() - first);
    for (std::size_t i = first; i < members.size(); ++i)
        // Of equal keys the last one counts, at the place of the first.
        dictionary[std::move(members[i].first)] = std::move(members[i].second);
    members.erase(members.begin() + static_cast<std::ptrdiff_t>(first), members.end());
    return dictionary;
}

Json ReadValue(ondemand::value value, int depth, Unfinished& unfinished)
{
    const ondemand::json_type type = Checked(value.type());
    switch (type) {
    case ondemand::json_type::array:
    case ondemand::json_type::object:
        return ReadContainer(value, type, depth, unfinished);
    case ondemand::json_type::string:
        return ReadText(value);
    default:
        return ReadScalar(value.raw_json_token());
    }
}

Json ReadDocument(ondemand::document& document, std::string_view text)
{
    const ondemand::json_type type = Checked(document.type());
    if (type != ondemand::json_type::array && type != ondemand::json_type::object) {
        text = Trim(text);
        if (type != ondemand::json_type::string)
            return ReadScalar(text);
        if (text.size() < 2 || text.back() != '"')
            Fail("a text without its end");
        return Unescaped(text);
    }
    Unfinished unfinished;
    Json value = ReadContainer(document, type, 1, unfinished);
    const char* rest = nullptr;
    if (document.current_location().get(rest) == SUCCESS)
        Fail("more text behind the value");
    return value;
}

void WriteText(std::string& out, std::string_view text)
{
    out += '"';
    for (const char c : text) {
        const auto byte = static_cast<std::uint8_t>(c);
        if (c == '"' || c == '\\') {
            out += '\\';
            out += c;
        } else if (byte >= 0x20) {
            out += c;
        } else if (c == '\n') {
            out += "\\n";
        } else if (c == '\t') {
            out += "\\t";
        } else if (c == '\r') {
            out += "\\r";
        } else {
            static constexpr char digits[] = "0123456789abcdef";
            out += "\\u00";
            out += digits[byte >> 4];
            out += digits[byte & 15];
        }
    }
    out += '"';
}

void WriteValue(std::string& out, const Json& value)
{
    char room[32];
    switch (value.GetType()) {
    case Json::Type::Nothing:
        out += "null";
        break;
    case Json::Type::Bool:
        out += value.To(false) ? "true" : "false";
        break;
    case Json::Type::Integer:
        out.append(room, std::to_chars(room, room + sizeof room, value.To(std::int64_t())).ptr);
        break;
    case Json::Type::Real: {
        const double real = value.To(0.0);
        if (!std::isfinite(real)) {
            WriteText(out, GeneralText(real));
            break;
        }
        const std::string_view number(room, std::to_chars(room, room + sizeof room, real).ptr);
        out += number;
        if (number.find_first_of(".e") == number.npos)
            out += ".0"; // or it would come back as an integer
        break;
    }
    case Json::Type::Text:
        WriteText(out, *value.AsText());
        break;
    case Json::Type::List: {
        char before = '[';
        for (const Json& element : *value.AsList()) {
            out += before;
            WriteValue(out, element);
            before = ',';
        }
        out += before == '[' ? "[]" : "]";
        break;
    }
    case Json::Type::Dictionary: {
        char before = '{';
        for (const auto& [key, element] : *value.AsDictionary()) {
            out += before;
            WriteText(out, key.Text());
            out += ':';
            WriteValue(out, element);
            before = ',';
        }
        out += before == '{' ? "{}" : "}";
        break;
    }
    }
}

}

std::optional<Json> Json::Parse(std::string_view text, std::string* error)
{
    thread_local ondemand::parser parser;
    std::string repaired;
    if (!validate_utf8(text.data(), text.size())) {
        repaired = RepairUtf8(text);
        text = repaired;
    }
    if (text.starts_with("\xEF\xBB\xBF"))
        text.remove_prefix(3);
    const padded_string padded(text);
    ondemand::document document;
    const error_code unreadable = parser.iterate(padded).get(document);
    try {
        if (unreadable)
            Fail(error_message(unreadable));
        return ReadDocument(document, text);
    } catch (const Broken& broken) {
        if (error) {
            const char* at = nullptr;
            std::size_t position = text.size();
            if (!unreadable && document.current_location().get(at) == SUCCESS && at >= padded.data()
                && at < padded.data() + text.size())
                position = static_cast<std::size_t>(at - padded.data());
            *error = Concat(broken.reason, " (at byte ", position, " of ", text.size(), ")");
        }
        return {};
    }
}

std::string Json::Write() const
{
    std::string out;
    WriteValue(out, *this);
    return out;
}

std::optional<bool> Json::ToBool() const
{
    switch (data.type) {
    case Type::Bool:
    case Type::Integer:
        return data.integer != 0;
    case Type::Real:
        return data.real != 0;
    case Type::Text: {
        const std::string_view text = Trim(*AsText());
        const bool yes = EqualsIgnoringCase(text, "true");
        return yes || EqualsIgnoringCase(text, "false") ? std::optional(yes) : std::nullopt;
    }
    default:
        return {};
    }
}

std::optional<std::int64_t> Json::ToInteger() const
{
    switch (data.type) {
    case Type::Bool:
    case Type::Integer:
        return data.integer;
    case Type::Real: {
        const double whole = RoundEven(data.real);
        constexpr double end = 9223372036854775808.0;
        return whole >= -end && whole < end ? std::optional(static_cast<std::int64_t>(whole)) : std::nullopt;
    }
    case Type::Text:
        return ParseInteger(*AsText());
    default:
        return {};
    }
}

std::optional<std::uint64_t> Json::ToUnsigned() const
{
    if (const auto integer = ToInteger())
        return *integer >= 0 ? std::optional(static_cast<std::uint64_t>(*integer)) : std::nullopt;
    // What only fits without a sign.
    if (data.type == Type::Real && data.real > 0 && data.real < 18446744073709551616.0)
        return static_cast<std::uint64_t>(data.real);
    if (data.type != Type::Text)
        return {};
    const std::string_view text = Trim(*AsText());
    std::uint64_t value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(value) : std::nullopt;
}

std::optional<double> Json::ToReal() const
{
    switch (data.type) {
    case Type::Bool:
    case Type::Integer:
        return static_cast<double>(data.integer);
    case Type::Real:
        return data.real;
    case Type::Text: {
        const std::string_view text = *AsText();
        // "1,234.5" is written by people who make definitions.
        return text.find(',') == text.npos ? ParseReal(text) : ParseReal(Replace(text, ",", ""));
    }
    default:
        return {};
    }
}

std::optional<std::string> Json::ToText() const
{
    switch (data.type) {
    case Type::Bool:
        return data.integer ? "true" : "false";
    case Type::Integer:
        return std::to_string(data.integer);
    case Type::Real:
        return GeneralText(data.real);
    case Type::Text:
        return std::string(*AsText());
    default:
        return {};
    }
}

bool operator==(const Json& a, const Json& b)
{
    if (a.data.type != b.data.type)
        return false;
    switch (a.data.type) {
    case Json::Type::Nothing:
        return true;
    case Json::Type::Bool:
    case Json::Type::Integer:
        return a.data.integer == b.data.integer;
    case Json::Type::Real:
        return a.data.real == b.data.real;
    case Json::Type::Text:
        return *a.AsText() == *b.AsText();
    case Json::Type::List:
        return *a.data.list == *b.data.list;
    case Json::Type::Dictionary:
        // The order is no difference.
        if (a.data.dictionary->Count() != b.data.dictionary->Count())
            return false;
        for (const auto& [key, value] : *a.data.dictionary) {
            const Json* other = b.data.dictionary->Find(key);
            if (!other || !(*other == value))
                return false;
        }
        return true;
    }
    return false;
}

}
