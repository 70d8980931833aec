#include "playserver/favors.h"

#include "playserver/events.h"
#include "playserver/gates.h"
#include "playserver/seasons.h"
#include "playserver/trials.h"

namespace playserver
{

namespace
{

bool Stays(const Json& currency)
{
    return currency["properties"_sym].Read("can_convert_to"_sym, false);
}

// When a passing currency can and must be converted.
void TellWindow(const World& world, const Account& account, const Json& currency, Json& told)
{
    const Json& properties = currency["properties"_sym];
    bool isOver = false;
    if (properties.Has("event_id"_sym))
        isOver = !IsEventOn(world, NumberOf(properties, "event_id"_sym));
    else if (properties.Read("trials_currency"_sym, false))
        isOver = !IsRunning(CampaignOf(world, account));
    else if (properties.Read("time_gate_currency"_sym, false)) {
        isOver = OpenGate(world, account).IsNothing();
        told.Set("hard_force_convert"_sym, isOver && !IsWalkedFor(world, account, NumberOf(currency, "id"_sym)));
    } else if (properties.Read("season_favor"_sym, false))
        isOver = CurrentSeason(world)["reset_currency_id"_sym] != currency["id"_sym];
    // That of a season grows until its end.
    const bool isGrowing = properties.Read("season_favor"_sym, false) && !isOver;
    told.Set("convert_start_time"_sym, isGrowing ? SecondsLeftInSeason(world) : 0);
    told.Set("force_convert"_sym, isOver);
}

}

Worth Converted(const World& world, const Account& account, std::int64_t currency, double amount)
{
    const double more = 1 + FavorBonusOfSeason(world, account, currency);
    return {std::floor(amount), std::floor(amount * more)};
}

std::vector<std::int64_t> ConvertsTo(const World& world, std::int64_t currency)
{
    std::vector<std::int64_t> targets;
    if (const Json& from = world.definitions.Find("reset_currency", currency); from.IsNothing() || Stays(from))
        return targets;
    for (const Json& one : Items(world.definitions.Records("reset_currency")))
        if (Stays(one))
            targets.push_back(NumberOf(one, "id"_sym));
    return targets;
}

bool IsWalkedFor(const World& world, const Account& account, std::int64_t currency)
{
    return std::ranges::any_of(account.parties, [&](const Party& party) {
        const Json& adventure = world.definitions.Find("adventure", party.Adventure());
        const Json& campaign = world.definitions.Find("campaign", NumberOf(adventure, "campaign_id"_sym));
        return campaign.AsDictionary() && NumberOf(campaign, "reset_currency_id"_sym) == currency;
    });
}

Json::List Favors(const World& world, const Account& account)
{
    Json::List favors = Items(account.details["reset_currencies"_sym]);
    for (Json& favor : favors) {
        const std::int64_t id = NumberOf(favor, "currency_id"_sym);
        const Worth worth = Converted(world, account, id, favor.Read("current_amount"_sym, 0.0));
        Json::List conversions;
        for (const std::int64_t target : ConvertsTo(world, id)) {
            Json& conversion = conversions.emplace_back();
            conversion.Set("currency_id"_sym, target);
            conversion.Set("amount"_sym, worth.whole);
            conversion.Set("base_amount"_sym, worth.base);
            conversion.Set("bonus_amount"_sym, worth.whole - worth.base);
        }
        if (conversions.empty())
            continue;
        favor.Set("convert_data"_sym, std::move(conversions));
        favor.Set("convert_multiplier"_sym, FavorBonusOfSeason(world, account, id));
        TellWindow(world, account, world.definitions.Find("reset_currency", id), favor);
    }
    return favors;
}

Json* FindPurse(Account& account, std::int64_t currency)
{
    return FindRecord(At(account.details, "reset_currencies"_sym), "currency_id"_sym, currency);
}

void EarnFavor(Account& account, std::int64_t currency, double amount)
{
    if (Json* const purse = FindPurse(account, currency))
        for (const base::Symbol key : {"current_amount"_sym, "total_earned"_sym})
            purse->Set(key, purse->Read(key, 0.0) + amount);
}

}
