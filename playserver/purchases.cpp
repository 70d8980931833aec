/*
 * Keeps a purchase that is sent twice from being booked twice. EachNewPurchase compares the
 * client's numbers with a list on the account, and LastPurchase reads the highest from that list.
 */
#include "playserver/purchases.h"

namespace playserver
{

void EachNewPurchase(Account& account, std::string_view booked, const Json& ids, const Json& numbers,
    const std::function<void(std::int64_t id)>& buy)
{
    constexpr std::size_t mostKnown = 500; // they arrive out of order when a save is late
    constexpr std::int64_t greatest = 1'000'000'000'000;
    Json::List known = Items(account.details[booked]);
    for (std::size_t i = 0; i < Items(ids).size(); ++i) {
        // A missing number, or one outside 1 to the greatest, is bought without being remembered.
        const std::int64_t number = i < Items(numbers).size() ? Items(numbers)[i].To<std::int64_t>(0) : 0;
        if (number > 0 && number <= greatest) {
            if (std::ranges::find(known, Json(number)) != known.end())
                continue;
            // Added at once, so a number repeated within the same call is skipped as well.
            known.emplace_back(number);
        }
        buy(Items(ids)[i].To<std::int64_t>(-1));
    }
    // Those that arrived first go.
    if (known.size() > mostKnown)
        known.erase(known.begin(), known.end() - mostKnown);
    account.details.Set(booked, std::move(known));
}

std::int64_t LastPurchase(const Account& account, std::string_view booked)
{
    std::int64_t last = 0;
    for (const Json& number : Items(account.details[booked]))
        last = std::max(last, number.To<std::int64_t>(0));
    return last;
}

}
