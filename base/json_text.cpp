/*
 * Reads JSON texts into values, writes them back, and converts and compares values. Parse repairs
 * and pads the text, then reads it in one piece or, from 4'000'000 bytes on, splits a dictionary
 * among threads. Either way simdjson finds the tokens and a Reader builds the values from them.
 * Errors travel as a thrown Broken up to Parse, which makes its message from them; those of worker
 * threads wait in their Part until the threads have ended. The conversions return nothing for a
 * value that doesn't fit.
 */
#include "base/json.h"
#include "base/large_pages.h"
#include "base/memory.h"
#include "base/number.h"
#include "base/text.h"

#include <atomic>
#include <charconv>
#include <simdjson.h>
#include <thread>

namespace base
{

namespace
{

using namespace simdjson;

// Thrown for a text that can't be read. `at` points into the text being parsed, or is null if the
// place isn't known.
struct Broken {
    std::string reason;
    const char* at = nullptr;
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

// Whether the token is a JSON number, and whether it is an integer.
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
    // Leading zeros aren't allowed: "0" and "0.5" have one digit here and pass, "01" has two and
    // fails.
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
        // IsNumber has checked the whole token, so a failure here means that the number is out of
        // range. The same holds for reals below, such as 1e999.
        if (std::from_chars(token.data(), end, value).ec == std::errc())
            return value;
        return token; // a number beyond 64 bits: keep its digits
    }
    double value;
    if (std::from_chars(token.data(), end, value).ec == std::errc())
        return value;
    return token;
}

// Builds values from simdjson's tokens. Containers are built once their size is known.
class Reader
{
public:
    // Ends where the text ends.
    Reader(const char* end, const Json::Limits& limits) : end(end), limits(limits) { }

    Json ReadDocument(ondemand::document& document, std::string_view text);
    JsonKey ReadKey(const char* at);

private:
    Json ReadValue(ondemand::value value, int depth);
    template <class Container>
    Json ReadContainer(Container&& value, ondemand::json_type type, int depth);
    std::string_view ReadLetters(const char*& at);
    void Unescape(const char*& at);
    char32_t ReadUnit(const char*& at);

    const char* const end;
    const Json::Limits limits;
    std::string unescaped;
    std::vector<Json> elements; // of the lists still open
    std::vector<std::pair<JsonKey, Json>> members; // of the dictionaries still open
};

JsonKey Reader::ReadKey(const char* at)
{
    const std::string_view key = ReadLetters(at);
    // Below the limit this costs one comparison. Beyond it, known names and texts that aren't
    // names still pass, since they add no symbol.
    if (Symbol::Total() >= limits.symbols && Symbol::LooksLikeName(key) && !Symbol::Existing(key))
        Fail(Concat("too many different names; a new one is ", key.substr(0, 20)));
    return JsonKey(key);
}

// Reads the text whose first character is at `at`, and moves `at` behind its closing quote. Valid until the next call.
std::string_view Reader::ReadLetters(const char*& at)
{
    const char* const start = at;
    const auto* close = static_cast<const char*>(std::memchr(start, '"', static_cast<std::size_t>(end - start)));
    if (!close)
        Fail("a text without its end");
    const auto size = static_cast<std::size_t>(close - start);
    // Without a backslash the first quote is the end, and the letters are returned in place,
    // uncopied. Otherwise that quote may be an escaped one, as in a\"b", so the text is read again
    // letter by letter.
    if (!std::memchr(start, '\\', size)) {
        at = close + 1;
        return {start, size};
    }
    unescaped.clear();
    while (at < end && *at != '"') {
        if (*at != '\\')
            unescaped += *at++;
        else
            Unescape(at);
    }
    if (at++ == end)
        Fail("a text without its end");
    return unescaped;
}

void Reader::Unescape(const char*& at)
{
    // A backslash as the last character gives '\0', which is no known kind and fails below, so
    // nothing behind `end` is read.
    const char kind = at + 1 < end ? at[1] : '\0';
    at += 2;
    static constexpr std::string_view kinds = "\"\\/bfnrt", letters = "\"\\/\b\f\n\r\t";
    if (const std::size_t known = kinds.find(kind); known != kinds.npos) {
        unescaped += letters[known];
        return;
    }
    if (kind != 'u')
        Fail("broken escape in a text");
    char32_t character = ReadUnit(at);
    // Characters beyond 0xFFFF come as two units: D83D and DE00 give 0x10000 + (0x3D << 10) +
    // 0x200 = 0x1F600. `at` moves on only if the second unit fits; otherwise that escape is read
    // by itself next.
    if (character >= 0xD800 && character < 0xDC00 && end - at > 2 && at[0] == '\\' && at[1] == 'u') {
        const char* next = at + 2;
        if (const char32_t second = ReadUnit(next); second >= 0xDC00 && second < 0xE000) {
            character = 0x10000 + ((character - 0xD800) << 10) + (second - 0xDC00);
            at = next;
        }
    }
    // Half a surrogate pair is invalid.
    AppendCharacter(unescaped, character >= 0xD800 && character < 0xE000 ? 0xFFFD : character);
}

char32_t Reader::ReadUnit(const char*& at)
{
    const auto value = end - at >= 4 ? ParseHex({at, 4}) : std::nullopt;
    if (!value)
        Fail("broken escape in a text");
    at += 4;
    return static_cast<char32_t>(*value);
}

// Children are collected on the stacks `elements` and `members`, above those of the containers
// still open, and moved out once their number is known. In [1,[2,3]] the inner list starts at
// first = 1, takes 2 and 3 and cuts the stack back to 1; then it is pushed itself as the outer
// list's second element. `first` is an index, since the vectors may reallocate meanwhile.
template <class Container>
Json Reader::ReadContainer(Container&& value, ondemand::json_type type, int depth)
{
    // The outermost container has depth 1, so a limit of 200 allows 200 levels. This also bounds
    // the recursion.
    if (depth > limits.nested)
        Fail("nested too deeply");
    if (type == ondemand::json_type::array) {
        const auto first = static_cast<std::ptrdiff_t>(elements.size());
        for (auto element : Checked(value.get_array()))
            elements.push_back(ReadValue(Checked(std::move(element)), depth + 1));
        Json::List list(std::move_iterator(elements.begin() + first), std::move_iterator(elements.end()));
        elements.erase(elements.begin() + first, elements.end());
        return list;
    }
    const std::size_t first = members.size();
    for (auto result : Checked(value.get_object())) {
        ondemand::field field = Checked(std::move(result));
        JsonKey key = ReadKey(field.key().raw());
        // Read before it is added, since inner dictionaries push and remove members of their own.
        // The key is a copy by now, as reading may overwrite `unescaped`.
        Json member = ReadValue(field.value(), depth + 1);
        members.emplace_back(std::move(key), std::move(member));
    }
    Json::Dictionary dictionary;
    dictionary.Reserve(members.size() - first);
    for (std::size_t i = first; i < members.size(); ++i)
        // If a key occurs twice, the last value is kept at the first one's place.
        dictionary[std::move(members[i].first)] = std::move(members[i].second);
    members.erase(members.begin() + static_cast<std::ptrdiff_t>(first), members.end());
    return dictionary;
}

Json Reader::ReadValue(ondemand::value value, int depth)
{
    const ondemand::json_type type = Checked(value.type());
    switch (type) {
    case ondemand::json_type::array:
    case ondemand::json_type::object:
        return ReadContainer(value, type, depth);
    case ondemand::json_type::string: {
        const char* letters = Checked(value.get_raw_json_string()).raw();
        return ReadLetters(letters);
    }
    default:
        return ReadScalar(value.raw_json_token());
    }
}

Json Reader::ReadDocument(ondemand::document& document, std::string_view text)
{
    const ondemand::json_type type = Checked(document.type());
    if (type == ondemand::json_type::array || type == ondemand::json_type::object) {
        Json value = ReadContainer(document, type, 1);
        // The location is an error once all tokens are used up, so success means that something
        // follows.
        if (document.current_location().error() == SUCCESS)
            Fail("more text behind the value");
        return value;
    }
    text = Trim(text);
    if (type != ondemand::json_type::string)
        return ReadScalar(text);
    // Skips the opening quote. The closing one must be the last character, so "a" "b" fails below.
    const char* at = text.data() + 1;
    Json value = ReadLetters(at);
    if (at != text.data() + text.size())
        Fail("more text behind the value");
    return value;
}

constexpr std::size_t largeText = 4'000'000;

// Reads a text with room for the parser behind it.
Json ReadPart(padded_string_view text, const Json::Limits& limits)
{
    // Small texts share one parser. Large texts get their own, since a parser never frees its memory.
    thread_local ondemand::parser shared;
    ondemand::parser own;
    ondemand::document document;
    if (const error_code unreadable = (text.size() < 1'000'000 ? shared : own).iterate(text).get(document))
        Fail(error_message(unreadable));
    try {
        return Reader(text.data() + text.size(), limits).ReadDocument(document, text);
    } catch (Broken& broken) {
        // Asked while the document still exists: it gives the place where the parser stopped.
        if (document.current_location().get(broken.at) != SUCCESS)
            broken.at = nullptr;
        throw;
    }
}

struct Part {
    std::string_view text;
    Json value;
    std::optional<Broken> broken;
};

// The definitions are a dictionary of many tables: each is read by itself.
Json ReadOnThreads(padded_string_view text, Json::Limits limits)
{
    const BulkMemory together;
    ondemand::parser parser;
    ondemand::document document;
    // Only a dictionary can be split. After a failed start, ReadPart tries again and reports the
    // error.
    if (parser.iterate(text).get(document) || Checked(document.type()) != ondemand::json_type::object)
        return ReadPart(text, limits);
    Reader keys(text.data() + text.size(), limits);
    std::vector<std::pair<JsonKey, Part>> members;
    for (auto result : Checked(document.get_object())) {
        ondemand::field field = Checked(std::move(result));
        JsonKey key = keys.ReadKey(field.key().raw());
        ondemand::value value = field.value();
        const ondemand::json_type type = Checked(value.type());
        // raw_json skips the container and returns a view of its text. So nothing is copied, the
        // bytes behind each part serve as the parser's room, and the places of errors can be
        // counted from the start of the whole text.
        members.emplace_back(std::move(key),
            Part{type == ondemand::json_type::array       ? Checked(Checked(value.get_array()).raw_json())
                    : type == ondemand::json_type::object ? Checked(Checked(value.get_object()).raw_json())
                                                          : value.raw_json_token()});
    }
    if (document.current_location().error() == SUCCESS)
        Fail("more text behind the value");

    // Pointers are taken only now that `members` has stopped growing, since growing would move the
    // parts.
    std::vector<Part*> parts;
    for (auto& [key, part] : members)
        parts.push_back(&part);
    // Largest first: a big part begun last would keep one thread busy while the others have
    // nothing left.
    std::ranges::stable_sort(parts, std::greater(), [](const Part* part) { return part->text.size(); });
    std::atomic<std::size_t> next = 0;
    // Each part starts again at depth 1, although it lies inside the outer dictionary: a limit of
    // 200 leaves 199 for it.
    --limits.nested;
    const auto read = [&] {
        const BulkMemory together;
        // The counter gives out each index once, so no two threads touch the same part and no lock
        // is needed.
        for (std::size_t i; (i = next++) < parts.size();)
            try {
                const std::string_view part = parts[i]->text;
                parts[i]->value = ReadPart(padded_string_view(part, part.size() + SIMDJSON_PADDING), limits);
            } catch (Broken& broken) {
                // An exception that leaves a thread's function ends the program, so the error is
                // kept for later.
                parts[i]->broken = std::move(broken);
            }
    };
    {
        std::vector<std::jthread> others;
        // This thread reads too: with 8 hardware threads five others are started, with 1 or an
        // unknown number (0) none. They are joined at the end of the block, before the parts are
        // used.
        for (unsigned i = 1; i < std::clamp(std::thread::hardware_concurrency(), 1u, 6u); ++i)
            others.emplace_back(read);
        read();
    }
    Json::Dictionary dictionary;
    dictionary.Reserve(members.size());
    // Goes by the order of the text, not of finishing: the first broken member is reported, and of
    // a repeated key the last value is kept, as in ReadContainer.
    for (auto& [key, part] : members) {
        if (part.broken)
            throw std::move(*part.broken);
        dictionary[std::move(key)] = std::move(part.value);
    }
    return dictionary;
}

// The parser reads a little beyond the text. That harms nothing as long as it stays in the text's last page.
bool HasRoomBehind([[maybe_unused]] std::string_view text)
{
#ifdef OSTVARS_SANITIZE
    return false;
#else
    constexpr std::uintptr_t page = 4096;
    // With a padding of 64, a last byte at 4000 in its page passes (4064), but one at 4040 doesn't
    // (4104).
    return reinterpret_cast<std::uintptr_t>(text.data() + text.size() - 1) % page + SIMDJSON_PADDING < page;
#endif
}

void WriteText(std::string& out, std::string_view text)
{
    out += '"';
    // Without the cast, UTF-8 bytes from 0x80 on would be negative where char is signed, and be
    // taken for control characters.
    const auto special = [](char c) { return static_cast<std::uint8_t>(c) < 0x20 || c == '"' || c == '\\'; };
    for (auto at = text.begin();;) {
        const auto plain = at;
        at = std::find_if(at, text.end(), special);
        out.append(plain, at);
        if (at == text.end())
            break;
        static constexpr std::string_view known = "\"\\\n\t\r", letters = "\"\\ntr";
        if (const std::size_t kind = known.find(*at); kind != known.npos)
            out.append({'\\', letters[kind]});
        else
            out.append("\\u").append(HexText(static_cast<std::uint8_t>(*at), 4));
        ++at;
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
        // Without a format, to_chars writes the shortest digits that give the same double again:
        // 3.0 becomes "3" and gets its ".0" below, while "1e+20" stays as it is.
        const std::string_view number(room, std::to_chars(room, room + sizeof room, real).ptr);
        out += number;
        if (number.find_first_of(".e") == number.npos)
            out += ".0"; // otherwise it would be read as an integer
        break;
    }
    case Json::Type::Text:
        WriteText(out, *value.AsText());
        break;
    case Json::Type::List: {
        char before = '[';
        // `value` is const, so this picks the AsList that neither copies the contents nor marks
        // them as handed out.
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
    return Parse(text, error, Limits());
}

std::optional<Json> Json::Parse(std::string_view text, std::string* error, const Limits& limits)
{
    std::string repaired;
    if (!validate_utf8(text.data(), text.size())) {
        repaired = RepairUtf8(text);
        text = repaired;
    }
    if (text.starts_with("\xEF\xBB\xBF"))
        text.remove_prefix(3);
    const bool large = text.size() >= largeText;
    padded_string copy;
    // The room claimed here isn't certain yet. This view is used only if HasRoomBehind confirms it
    // for a large text; otherwise the copy, which has its own padding, replaces it.
    padded_string_view padded(text, text.size() + SIMDJSON_PADDING);
    if (!large || !HasRoomBehind(text)) { // a large text's copy would take long
        copy = padded_string(text.size());
        if (large)
            PreferLargePages(copy.data(), text.size());
        std::ranges::copy(text, copy.data());
        padded = copy;
    }
    try {
        return large ? ReadOnThreads(padded, limits) : ReadPart(padded, limits);
    } catch (const Broken& broken) {
        if (error) {
            // If the place isn't known, the text's length is given. Positions refer to the
            // repaired text, without a byte order mark.
            const bool known = broken.at >= padded.data() && broken.at < padded.data() + text.size();
            const std::size_t position = known ? static_cast<std::size_t>(broken.at - padded.data()) : text.size();
            *error = Concat(broken.reason, " (at byte ", position, " of ", text.size(), ")");
        }
        return {};
    }
}

std::string Json::Write() const
{
    std::string out;
    WriteValue(out, *this);
    // Texts from outside may contain invalid UTF-8, which would make the whole file invalid.
    return validate_utf8(out) ? out : RepairUtf8(out);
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
        // Only the two words count here: the text "1" gives nothing, though the integer 1 gives
        // true.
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
        // This is 2^63, which a double holds exactly, unlike the largest int64, 2^63 - 1; hence `<
        // end`. NaN fails both comparisons.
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
    // Reals below 2^63 are rounded by this call. The larger ones handled further down are whole
    // numbers anyway.
    if (const auto integer = ToInteger())
        return *integer >= 0 ? std::optional(static_cast<std::uint64_t>(*integer)) : std::nullopt;
    // Numbers that fit only into an unsigned integer.
    if (data.type == Type::Real && data.real > 0 && data.real < 18446744073709551616.0)
        return static_cast<std::uint64_t>(data.real);
    if (data.type != Type::Text)
        return {};
    // ReadScalar keeps integers beyond int64 as text, such as 9223372036854775808. The end is
    // checked too, since from_chars stops at the first other character without an error.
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
        const std::size_t comma = text.find(',');
        if (comma == text.npos)
            return ParseReal(text);
        // Definitions written by hand contain numbers like "1,234.5"; "0.5,3" is a list.
        const bool grouped = text.find_first_of("0123456789") < comma && text.rfind(',') < text.find_first_of(".eE");
        // In "1,234.5" the first digit (0) is before the first comma (1), and the last comma (1)
        // before the point (5), so 1234.5 is read. In "0.5,3" the comma (3) is behind the point
        // (1). Without a point or exponent the search gives npos, which is larger than any
        // position.
        return grouped ? ParseReal(Replace(text, ",", "")) : std::nullopt;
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
    // So the integer 1 and the real 1.0 aren't equal.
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
        // Dictionaries are equal regardless of their order.
        if (a.data.dictionary->Count() != b.data.dictionary->Count())
            return false;
        // One direction is enough: keys are unique and the counts are equal, so if each key here
        // is found there, none is left over.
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
