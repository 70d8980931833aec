/*
 * Reads what a call has sent and turns anything missing or unreadable into a thrown Refusal, so
 * the callers need no checks of their own. Changes go to a draft, copied from the account when
 * first needed, and later reads through GetAccount see that draft. The free functions at the end
 * compare prices and change single amounts in place.
 */
#include "playserver/visit.h"

#include "base/number.h"
#include "base/text.h"

namespace playserver
{

std::int64_t Visit::GetNumber(std::string_view name) const
{
    const std::string* sent = request.Find(name);
    const std::optional<std::int64_t> number = sent ? base::ParseInteger(*sent) : std::nullopt;
    if (!number)
        throw Refusal(base::Concat("The number \"", name, "\" is missing"));
    return *number;
}

std::optional<Json> Visit::Parse(std::string_view text, std::string& error) const
{
    constexpr std::uint32_t mostNewNames = 20'000; // more than a game has
    NewNames& names = world.newNames;
    // The first account to get here claims a count of its own; the others share one. Names count
    // even if the text turns out unreadable.
    if (names.player == 0)
        names.player = GetAccount().id;
    std::uint32_t& brought = names.player == GetAccount().id ? names.ofPlayer : names.ofOthers;
    const std::uint32_t before = base::Symbol::Total();
    Json::Limits limits{.nested = 150}; // it is kept inside the account's
    // With 15,000 names brought, 5,000 more may come. The inner minimum keeps the unsigned
    // subtraction from wrapping once the count is past the limit.
    limits.symbols = std::min(limits.symbols, before + mostNewNames - std::min(brought, mostNewNames));
    std::optional<Json> read = Json::Parse(text, &error, limits);
    brought += base::Symbol::Total() - before;
    return read;
}

Json Visit::GetJson(std::string_view name) const
{
    std::string error;
    std::optional<Json> sent = Parse(request.Text(name), error);
    if (!sent || !(sent->AsList() || sent->AsDictionary()))
        throw Refusal(base::Concat("\"", name, "\" can't be read"));
    return std::move(*sent);
}

const Json& Visit::GetRecord(std::string_view table, std::string_view name) const
{
    const std::int64_t id = GetNumber(name);
    const Json& record = world.definitions.Find(table, id);
    if (record.IsNothing())
        throw Refusal(base::Concat("There is no ", table, " ", id));
    return record;
}

const Party& Visit::GetParty() const
{
    const Party* party = GetAccount().FindParty(request.Number("game_instance_id", -1));
    if (!party)
        throw Refusal("This party doesn't exist");
    return *party;
}

void Visit::CheckPrice(double price, std::string_view table, Json::List records)
{
    const std::optional<double> shown = base::ParseReal(request.Text("price"));
    // Without a readable price nothing is compared, and the call goes on.
    if (!shown || !(CostsMore(price, *shown) || CostsMore(*shown, price)))
        return;
    if (!records.empty())
        newDefines.Set(std::string_view(base::Concat(table, "_defines")), std::move(records));
    if (CostsMore(price, *shown))
        throw Denial(base::Concat("The price has changed. It is ", price, " now."), std::move(newDefines));
}

void Visit::NeedAdmin() const
{
    if (!world.settings.IsAdmin(GetAccount().id))
        throw Refusal("Only for developers");
}

Account& Visit::Change()
{
    // References taken from GetAccount before this first copy still show the unchanged account.
    if (!draft)
        draft = *account;
    return *draft;
}

Party& Visit::ChangeParty()
{
    // The id is taken first because GetParty may refer to the original, while the party to change
    // must be the draft's.
    const std::int64_t id = GetParty().id;
    return *Change().FindParty(id);
}

bool CostsMore(double price, double shown)
{
    constexpr double rounding = 1e-9; // of a sum of large prices
    return price > shown * (1 + rounding);
}

void Spend(Json& amount, double price)
{
    const double left = amount.To(0.0) - price;
    // Written this way round so that NaN is denied too.
    if (!(left >= 0))
        throw Denial("You can't afford this");
    // An integer stays one and loses its fraction: 10 less 2.5 leaves 7.
    if (amount.GetType() == Json::Type::Integer)
        amount = static_cast<std::int64_t>(left);
    else
        amount = left;
}

void Gain(Json& amount, std::int64_t more)
{
    const auto before = amount.To<std::int64_t>(0);
    std::int64_t sum = 0;
    // A sum can only overflow in the direction of `more`, so its sign picks the limit.
    if (__builtin_add_overflow(before, more, &sum))
        sum = more > 0 ? std::numeric_limits<std::int64_t>::max() : std::numeric_limits<std::int64_t>::min();
    amount = sum;
}

}
