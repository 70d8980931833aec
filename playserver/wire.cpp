#include "playserver/wire.h"

#include "base/number.h"
#include "base/text.h"

namespace playserver
{

namespace
{

int HexDigit(char letter)
{
    if (letter >= '0' && letter <= '9')
        return letter - '0';
    const char lower = static_cast<char>(letter | 0x20);
    return lower >= 'a' && lower <= 'f' ? lower - 'a' + 10 : -1;
}

}

std::string Unescape(std::string_view text, Spaces spaces)
{
    std::string result;
    result.reserve(text.size());
    for (std::size_t i = 0; i < text.size(); ++i) {
        const int high = text[i] == '%' && i + 2 < text.size() ? HexDigit(text[i + 1]) : -1;
        const int low = high >= 0 ? HexDigit(text[i + 2]) : -1;
        if (low >= 0) {
            result += static_cast<char>(high << 4 | low);
            i += 2;
        } else {
            result += text[i] == '+' && spaces == Spaces::PlusIsSpace ? ' ' : text[i];
        }
    }
    return result;
}

std::string Shown(std::string_view text)
{
    constexpr std::size_t most = 100;
    std::string shown = base::RepairUtf8(text.substr(0, most));
    for (char& letter : shown)
        if (static_cast<unsigned char>(letter) < ' ' || letter == 127)
            letter = ' ';
    return text.size() > most ? shown + "…" : shown;
}

bool Request::Read(std::string_view form)
{
    while (!form.empty()) {
        const std::string_view pair = form.substr(0, form.find('&'));
        form.remove_prefix(std::min(pair.size() + 1, form.size()));
        const std::size_t equals = pair.find('=');
        std::string name = Unescape(pair.substr(0, equals), Spaces::PlusIsSpace);
        if (name.empty() || Has(name))
            continue;
        if (parameters.size() == mostParameters)
            return false;
        parameters.emplace_back(std::move(name),
            equals == std::string_view::npos ? std::string() : Unescape(pair.substr(equals + 1), Spaces::PlusIsSpace));
    }
    return true;
}

const std::string* Request::Find(std::string_view name) const
{
    const auto found
        = std::find_if(parameters.begin(), parameters.end(), [=](const auto& p) { return p.first == name; });
    return found == parameters.end() ? nullptr : &found->second;
}

std::string Request::Text(std::string_view name) const
{
    const std::string* found = Find(name);
    return found ? *found : std::string();
}

std::int64_t Request::Number(std::string_view name, std::int64_t fallback) const
{
    const std::string* found = Find(name);
    return found ? base::ParseInteger(*found).value_or(fallback) : fallback;
}

bool Request::Flag(std::string_view name) const
{
    const std::string text = Text(name);
    return text == "1" || base::EqualsIgnoringCase(text, "true"); // clients write "True" too
}

Json Accept()
{
    Json answer;
    answer.Set("success"_sym, true);
    answer.Set("okay"_sym, true);
    return answer;
}

Json Answer(const Refusal& refusal)
{
    Json answer;
    answer.Set("success"_sym, false);
    answer.Set("failure_reason"_sym, refusal.reason);
    if (refusal.fault != Fault::None)
        answer.Set("error_code"_sym, static_cast<std::int32_t>(refusal.fault));
    return answer;
}

Json Answer(const Denial& denial)
{
    Json answer;
    answer.Set("success"_sym, true);
    answer.Set("okay"_sym, false);
    answer.Set("fail_message"_sym, denial.message);
    if (!denial.defines.IsNothing())
        answer.Set("defines"_sym, denial.defines);
    return answer;
}

bool IsAccepted(const Json& answer)
{
    return answer.Read("success"_sym, false);
}

Json& At(Json& dictionary, base::Symbol key)
{
    if (!dictionary.AsDictionary())
        dictionary = Json::Dictionary();
    return (*dictionary.AsDictionary())[key];
}

Json& At(Json& dictionary, std::string_view key)
{
    if (!dictionary.AsDictionary())
        dictionary = Json::Dictionary();
    return (*dictionary.AsDictionary())[base::JsonKey(key)];
}

Json::List& ListAt(Json& dictionary, base::Symbol key)
{
    Json& found = At(dictionary, key);
    if (!found.AsList())
        found = Json::List();
    return *found.AsList();
}

Json::List& RecordsAt(Json& dictionary, base::Symbol key)
{
    Json::List& records = ListAt(dictionary, key);
    std::erase_if(records, [](const Json& one) { return one.GetType() != Json::Type::Dictionary; });
    return records;
}

bool Holds(const Json::List& list, const Json& value)
{
    return std::ranges::find(list, value) != list.end();
}

const Json* FindRecord(const Json& list, base::Symbol key, std::int64_t id)
{
    for (const Json& record : Items(list))
        if (record[key].As<std::int64_t>() == id)
            return &record;
    return nullptr;
}

Json* FindRecord(Json& list, base::Symbol key, std::int64_t id)
{
    list.AsList(); // from here on it shares its records with no copy
    return const_cast<Json*>(FindRecord(std::as_const(list), key, id));
}

const Json::List& Items(const Json& list)
{
    static const Json::List none;
    return list.AsList() ? *list.AsList() : none;
}

const Json::Dictionary& Entries(const Json& dictionary)
{
    static const Json::Dictionary none;
    return dictionary.AsDictionary() ? *dictionary.AsDictionary() : none;
}

}
