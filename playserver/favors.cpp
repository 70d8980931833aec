/*
 * Converts the favor of passing campaigns into that of lasting ones and tells a client when this
 * can or must happen. Favors adds the possible conversions and their time window to a copy of the
 * account's purses, while ConvertFavor carries one out and TakeBackConversion undoes it. Both
 * sides use ConvertsTo for the targets, the same rounding and IsWalkedFor, so what is told and
 * what is done agree. Each conversion is noted in the purse that it emptied, and undoing depends
 * on that note.
 */
#include "playserver/favors.h"

#include "playserver/events.h"
#include "playserver/gates.h"
#include "playserver/seasons.h"
#include "playserver/trials.h"

namespace playserver
{

namespace
{

// Tells when a passing currency can and must be converted.
void TellWindow(const World& world, const Account& account, const Json& currency, Json& told)
{
    const Json& properties = currency["properties"_sym];
    // The first property that fits decides the kind. A currency with none of them stays not over,
    // with 0 seconds left, and so is never forced to go.
    bool isOver = false;
    std::int64_t left = 0; // until it must be converted
    if (properties.Has("event_id"_sym)) {
        left = SecondsLeftInEvent(world, NumberOf(properties, "event_id"_sym));
        // An event has no other sign of its end than having no seconds left. Trials and gates are
        // asked separately whether they run.
        isOver = left == 0;
    } else if (properties.Read("trials_currency"_sym, false)) {
        const Json campaign = CampaignOf(world, account);
        left = SecondsLeftInTrials(world, campaign);
        isOver = !IsRunning(campaign);
    } else if (properties.Read("time_gate_currency"_sym, false)) {
        left = SecondsUntilGateCloses(world, account);
        isOver = CurrentGate(world, account).IsNothing();
    } else if (properties.Read("season_favor"_sym, false))
        isOver = CurrentSeason(world)["reset_currency_id"_sym] != currency["id"_sym];
    // The favor of a season grows until the season ends.
    const bool isGrowing = properties.Read("season_favor"_sym, false) && !isOver;
    // A season's favor can't be converted before the season ends, so its start lies in the future.
    // For all other kinds 0 means that conversion can start now.
    told.Set("convert_start_time"_sym, isGrowing ? SecondsLeftInSeason(world) : 0);
    told.Set("convert_end_time"_sym, left);
    // Isn't forced while a party still walks for the currency, since ConvertFavor would refuse it
    // then.
    const bool mustGo = isOver && !IsWalkedFor(world, account, NumberOf(currency, "id"_sym));
    told.Set("force_convert"_sym, mustGo);
    if (properties.Read("time_gate_currency"_sym, false))
        told.Set("hard_force_convert"_sym, mustGo);
}

// The currencies into which this one can be converted; none for a lasting one.
std::vector<std::int64_t> ConvertsTo(const World& world, std::int64_t currency)
{
    std::vector<std::int64_t> targets;
    // An unknown currency is treated like a lasting one and has no targets. For a passing one, all
    // lasting currencies qualify, whatever campaign it came from.
    if (const Json& from = world.definitions.Find("reset_currency", currency); from.IsNothing() || IsLasting(from))
        return targets;
    for (const Json& one : Items(world.definitions.Records("reset_currency")))
        if (IsLasting(one))
            targets.push_back(NumberOf(one, "id"_sym));
    return targets;
}

}

bool IsLasting(const Json& currency)
{
    // The flag says that others can be converted into this currency. It also decides that the
    // currency itself stays: ConvertsTo uses it for both ends.
    return currency["properties"_sym].Read("can_convert_to"_sym, false);
}

bool IsWalkedFor(const World& world, const Account& account, std::int64_t currency)
{
    return std::ranges::any_of(account.parties, [&](const Party& party) {
        const Json& adventure = world.definitions.Find("adventure", party.Adventure());
        const Json& campaign = world.definitions.Find("campaign", NumberOf(adventure, "campaign_id"_sym));
        // A party at home, or one whose adventure has no campaign, must not match, so the campaign
        // has to exist before its currency is compared.
        return campaign.AsDictionary() && NumberOf(campaign, "reset_currency_id"_sym) == currency;
    });
}

Json::List Favors(const World& world, const Account& account)
{
    // A copy, so the additions below go to the client and not into the account.
    Json::List favors = Items(account.details["reset_currencies"_sym]);
    for (Json& favor : favors) {
        const std::int64_t id = NumberOf(favor, "currency_id"_sym);
        const double amount = favor.Read("current_amount"_sym, 0.0), bonus = FavorBonusOfSeason(world, account, id);
        // The whole sum is rounded down once and the bonus is what remains after the base, so the
        // two parts add up to it. An amount of 10.5 with a bonus of 0.25 gives 13.125: whole 13,
        // base 10, bonus 3.
        const double base = std::floor(amount), whole = std::floor(amount * (1 + bonus));
        Json::List conversions;
        for (const std::int64_t target : ConvertsTo(world, id)) {
            Json& conversion = conversions.emplace_back();
            conversion.Set("currency_id"_sym, target);
            conversion.Set("amount"_sym, whole);
            conversion.Set("base_amount"_sym, base);
            conversion.Set("bonus_amount"_sym, whole - base);
        }
        // A lasting currency has no targets and is told just as it is stored.
        if (conversions.empty())
            continue;
        favor.Set("convert_data"_sym, std::move(conversions));
        favor.Set("convert_multiplier"_sym, bonus);
        TellWindow(world, account, world.definitions.Find("reset_currency", id), favor);
    }
    return favors;
}

Json* FindPurse(Account& account, std::int64_t currency)
{
    return FindRecord(At(account.details, "reset_currencies"_sym), "currency_id"_sym, currency);
}

bool ConvertFavor(const World& world, Account& account, std::int64_t from, std::int64_t to, double bonus)
{
    constexpr std::size_t mostRemembered = 10;
    std::vector<std::int64_t> targets = ConvertsTo(world, from);
    // Leaves at most the one target that was asked for. If that isn't among the possible ones, the
    // list becomes empty and the conversion is refused below.
    if (to != everyFavor)
        std::erase_if(targets, [=](std::int64_t target) { return target != to; });
    Json* const purse = FindPurse(account, from);
    const double amount = purse ? purse->Read("current_amount"_sym, 0.0) : 0;
    // All reasons to refuse are checked here, before any purse is credited or emptied.
    if (targets.empty() || amount <= 0 || IsWalkedFor(world, account, from))
        return false;
    // Must round as Favors does, or the player gets something other than what was shown: 101 with
    // a bonus of 0.25 is worth 126.
    const double worth = std::floor(amount * (1 + bonus));
    Json earned = Json::Dictionary();
    for (const std::int64_t target : targets) {
        EarnFavor(account, target, worth);
        At(earned, std::to_string(target)) = worth;
    }
    Json& left = *FindPurse(account, from);
    // The purse is emptied completely, with the fraction that rounding left out, and the exact
    // amount is counted as spent, so that it can be restored later.
    left.Set("current_amount"_sym, 0);
    left.Set("total_spent"_sym, left.Read("total_spent"_sym, 0.0) + amount);
    Json conversion;
    conversion.Set("time"_sym, world.clock.Now());
    conversion.Set("currency_id"_sym, to);
    // The unrounded amount and the worth for each target are both needed by TakeBackConversion,
    // which can't work them out from the purses afterwards.
    conversion.Set("converted"_sym, amount);
    conversion.Set("earned"_sym, std::move(earned));
    Json::List& conversions = ListAt(left, "converted_currency"_sym);
    conversions.push_back(std::move(conversion));
    // The oldest is at the front. One is added in a call, so removing one is enough to stay at
    // ten.
    if (conversions.size() > mostRemembered)
        conversions.erase(conversions.begin());
    return true;
}

void TakeBackConversion(Account& account, std::int64_t from)
{
    Json* const purse = FindPurse(account, from);
    if (!purse || Items((*purse)["converted_currency"_sym]).empty())
        return;
    // A copy, because the entry is removed from the purse at the end, and the dictionary used
    // below belongs to this copy.
    const Json conversion = Items((*purse)["converted_currency"_sym]).back();
    const Json::Dictionary& earned = Entries(conversion["earned"_sym]);
    // Checks all targets before anything changes. If one purse is missing or holds less than it
    // got, nothing is undone at all.
    for (const auto& [target, worth] : earned)
        if (const Json* const held = FindPurse(account, Json(target.Text()).To<std::int64_t>(0));
            !held || held->Read("current_amount"_sym, 0.0) < worth.To(0.0))
            return;
    // The negative amount lowers "total_earned" too, as if the favor had never been earned.
    for (const auto& [target, worth] : earned)
        EarnFavor(account, Json(target.Text()).To<std::int64_t>(0), -worth.To(0.0));
    const double amount = conversion.Read("converted"_sym, 0.0);
    // Added to what is there and not set, since the purse may have gained new favor after the
    // conversion.
    purse->Set("current_amount"_sym, purse->Read("current_amount"_sym, 0.0) + amount);
    purse->Set("total_spent"_sym, purse->Read("total_spent"_sym, 0.0) - amount);
    // With the entry gone, another call undoes the conversion before this one.
    ListAt(*purse, "converted_currency"_sym).pop_back();
}

void EarnFavor(Account& account, std::int64_t currency, double amount)
{
    // An account without a purse for the currency gets nothing: none is made here.
    if (Json* const purse = FindPurse(account, currency))
        for (const base::Symbol key : {"current_amount"_sym, "total_earned"_sym})
            purse->Set(key, purse->Read(key, 0.0) + amount);
}

}
