#include "base/codec.h"
#include "base/number.h"
#include "base/text.h"
#include "playserver/calls.h"
#include "playserver/rewards.h"

namespace playserver
{

namespace
{

constexpr std::int64_t mostAtOnce = 1000;

std::int64_t CountSent(const Visit& visit)
{
    const std::int64_t count = visit.GetNumber("count");
    if (count < 1 || count > mostAtOnce)
        throw Refusal("So many chests can't be handled at once");
    return count;
}

}

Json BuySoftCurrencyChest(Visit& visit)
{
    const Json& type = visit.GetRecord("chest_type", "chest_type_id");
    const std::int64_t count = CountSent(visit);
    const double price = GemPrice(type["details"_sym]["cost"_sym]) * static_cast<double>(count);
    Account& account = visit.Change();
    Json& gems = At(account.details, "red_rubies"_sym);
    Spend(gems, price);
    Json& spent = At(account.details, "red_rubies_spent"_sym);
    spent = spent.To<std::int64_t>(0) + static_cast<std::int64_t>(price);
    Json& chests = ChestCount(account, type.Read("id"_sym, std::int64_t(0)));
    chests = chests.To<std::int64_t>(0) + count;
    Json answer = Accept();
    answer.Set("okay"_sym, true);
    answer.Set("chest_count"_sym, chests);
    answer.Set("currency_spent"_sym, static_cast<std::int64_t>(price));
    answer.Set("currency_remaining"_sym, At(account.details, "red_rubies"_sym));
    return answer;
}

Json OpenGenericChest(Visit& visit)
{
    const Json& type = visit.GetRecord("chest_type", "chest_type_id");
    const std::int64_t count = CountSent(visit);
    visit.GetParty(); // whose gold is meant
    const std::string gold = visit.request.Text("gold_per_second");
    if (!base::SameSecret(
            base::Md5(base::AsBytes(gold + visit.world.settings.chestPhrase)), visit.request.Text("checksum")))
        throw Refusal("The chest's checksum is wrong");
    Account& account = visit.Change();
    const std::int64_t id = type.Read("id"_sym, std::int64_t(0));
    const std::int64_t before = ChestCount(account, id).To<std::int64_t>(0);
    if (before < count)
        throw Refusal("There are fewer chests");

    Json::List loot;
    for (std::int64_t i = 0; i < count; ++i)
        for (Json& reward : OpenChest(visit.world, account, type, base::ParseReal(gold).value_or(0)))
            loot.push_back(std::move(reward));
    ChestCount(account, id) = before - count;
    Json& opened = At(At(account.details, "stats"_sym), base::Concat("chests_opened_type_", id));
    opened = opened.To<std::int64_t>(0) + count;

    Json update;
    update.Set("action"_sym, "update_chest_count");
    update.Set("chest_type_id"_sym, id);
    update.Set("count"_sym, before - count);
    Json answer = Accept();
    answer.Set("loot_details"_sym, std::move(loot));
    answer.Set("actions"_sym, Json::List{std::move(update)});
    return answer;
}

}
