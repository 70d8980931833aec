/*
 * Runs the weekly votes: one question a day, a token for each answer, a reward to claim, and a
 * shop that takes the tokens. What an account did is kept in the "votes" of its details, marked
 * with the start of its week. VotesOf returns this record brought up to the present week, and
 * ChangeVotes also stores it, so handlers go through one of them instead of reading the details.
 * Rewards left over from earlier weeks wait in "unclaimed" until BookVoteRewards or a late claim
 * gives them.
 */
#include "playserver/votes.h"

#include "base/date.h"
#include "base/text.h"
#include "playserver/amounts.h"
#include "playserver/calls.h"
#include "playserver/history.h"
#include "playserver/rewards.h"

namespace playserver
{

namespace
{

constexpr std::int64_t day = 24 * 3600, week = 7 * day;

// Weeks begin on Monday; the first day of Unix time was a Thursday.
struct Today {
    std::int64_t weekStart;
    std::int64_t week; // of the year, as the client names it
    std::int64_t day; // 1 is Monday
};

Today DayOf(std::int64_t now)
{
    // Moves the time by three days so that the division cuts at Mondays. Time 0 gives a start of
    // -3 days, a Monday, and day 3 + 1 = 4, a Thursday.
    const std::int64_t start = (now + 3 * day) / week * week - 3 * day;
    // The year is that of the week's Monday, so the week's number doesn't change in the middle of
    // a week at New Year. A week that starts on 7 January is 6 / 7 + 1 = 1, one that starts on 8
    // January is 2.
    const std::int64_t newYear = base::Date{.year = base::Date::FromSeconds(start).year}.ToSeconds();
    return {start, (start - newYear) / week + 1, (now - start) / day + 1};
}

// The account's votes of this week. Tokens and unclaimed rewards of earlier weeks stay.
Json VotesOf(const World& world, const Account& account)
{
    // A copy: the account stays as it is until somebody stores the result.
    Json votes = account.details["votes"_sym];
    const std::int64_t start = DayOf(world.clock.Now()).weekStart;
    if (votes["week"_sym] != Json(start)) {
        Json::List unclaimed = Items(votes["unclaimed"_sym]);
        // Answers whose reward wasn't claimed move over. With 1, 2 and 3 cast and 2 claimed, 1 and
        // 3 are added. The new record has no "cast", "claimed" or "bought", which opens the
        // questions and the shop again.
        for (const auto& [number, answer] : Entries(votes["cast"_sym]))
            if (const std::int64_t id = Json(number.Text()).To<std::int64_t>(0);
                !Holds(Items(votes["claimed"_sym]), id))
                unclaimed.emplace_back(id);
        const Json tokens = votes.Read("tokens"_sym, std::int64_t(0));
        votes = Json::Dictionary{
            {"week"_sym, Json(start)}, {"tokens"_sym, tokens}, {"unclaimed"_sym, Json(std::move(unclaimed))}};
    }
    return votes;
}

// Returns a reference into the account's details, so changes to it need no further storing.
Json& ChangeVotes(Visit& visit)
{
    Json votes = VotesOf(visit.world, visit.GetAccount());
    return At(visit.Change().details, "votes"_sym) = std::move(votes);
}

// Callers write down the claim or purchase first and call this last.
Json GiveForVotes(Visit& visit, const Json& gifts)
{
    Account& account = visit.Change();
    Json::List given = Award(visit.world, account, gifts);
    NoteGifts(visit.world, account, "vote_gifts", given);
    return AcceptWith(account, std::move(given));
}

Json DayData(const Json& question, const Json& votes, const Today& today, std::int64_t now)
{
    Json record;
    const std::int64_t number = question.Read("id"_sym, std::int64_t(0));
    // A question's number is its weekday, so number 3 starts two days after Monday.
    const std::int64_t starts = today.weekStart + (number - 1) * day;
    record.Set("starts_in"_sym, std::max<std::int64_t>(0, starts - now));
    record.Set("ends_in"_sym, std::max<std::int64_t>(0, starts + day - now));
    for (const base::Symbol key :
        {"question"_sym, "answers"_sym, "vote_hero_ids"_sym, "reward_texts"_sym, "reward_graphic_ids"_sym})
        record.Set(key, question[key]);
    // Without an answer this is nothing, which equals neither 0 nor 1, and both counts stay 0.
    const Json& cast = votes["cast"_sym][std::string_view(std::to_string(number))];
    record.Set("votes"_sym, Json::List{cast == Json(0) ? 1 : 0, cast == Json(1) ? 1 : 0});
    // The shares come from the table and aren't counted from votes. Without an entry it is 50 to
    // 50.
    const std::int64_t first = question.Read("first_percent"_sym, std::int64_t(50));
    record.Set("vote_1_percent"_sym, first);
    record.Set("vote_2_percent"_sym, 100 - first);
    record.Set("reward_is_available"_sym, !cast.IsNothing());
    record.Set("reward_is_claimed"_sym, Holds(Items(votes["claimed"_sym]), number));
    return record;
}

// The tables name pictures of the content; a client loads them from their addresses.
void TellPictures(const World& world, Json& data)
{
    const auto addressOf = [&](const Json& picture) {
        return base::Concat(world.address, "mobile_assets/", picture.To<std::string>({}));
    };
    for (Json& post : ListAt(data, "news"_sym))
        if (post.Has("image_url"_sym))
            post.Set("image_url"_sym, addressOf(post["image_url"_sym]));
    for (const base::Symbol key : {"featured_clip_urls"_sym, "featured_clip_still_urls"_sym})
        for (Json& picture : ListAt(data, key))
            picture = addressOf(picture);
}

}

Json VoteData(const World& world, const Account& account)
{
    const Json::List& questions = Items(world.hidden.Records("vote_day"));
    // Without questions there is no vote, and the result is empty.
    if (questions.empty())
        return {};
    const std::int64_t now = world.clock.Now();
    const Today today = DayOf(now);
    const Json votes = VotesOf(world, account);
    // A copy, so the addresses and the account's votes don't get into the tables.
    Json data = world.hidden.Find("vote", 1); // its name, news and pictures
    TellPictures(world, data);
    data.Set("available_votes"_sym, votes["cast"_sym].Has(base::Symbol(std::to_string(today.day))) ? 0 : 1);
    data.Set("available_vote_tokens"_sym, votes["tokens"_sym]);
    data.Set("ends_in"_sym, today.weekStart + week - now);
    Json& record = At(At(data, "weeks"_sym), std::to_string(today.week));
    for (const Json& question : questions)
        At(At(record, "days"_sym), question.Read("id"_sym, std::string())) = DayData(question, votes, today, now);
    for (const Json& item : Items(world.hidden.Records("vote_item"))) {
        Json& ware = ListAt(record, "shop_items"_sym).emplace_back(item);
        // The client sends this number back to BuyStreamVoteReward.
        ware.Set("stream_shop_item_id"_sym, item["id"_sym]);
    }
    record.Set("purchased_shop_items"_sym, Items(votes["bought"_sym]));
    return data;
}

void BookVoteRewards(const World& world, Account& account)
{
    Json votes = VotesOf(world, account);
    // Takes the rewards out of the list in the same step, so they are given once.
    const Json::List unclaimed = std::exchange(ListAt(votes, "unclaimed"_sym), {});
    if (unclaimed.empty())
        return;
    // Stored before Award changes the account, since this copy is older and could overwrite what
    // Award does.
    At(account.details, "votes"_sym) = std::move(votes);
    Json::List given;
    for (const Json& number : unclaimed)
        std::ranges::move(Award(world, account, world.hidden.Find("vote_day", number.To<std::int64_t>(0))["gifts"_sym]),
            std::back_inserter(given));
    NoteGifts(world, account, "vote_rewards", given);
}

Json GetStreamWeekVoteDetails(Visit& visit)
{
    Json answer = Accept();
    answer.Set("stream_vote_dialog_data"_sym, VoteData(visit.world, visit.GetAccount()));
    return answer;
}

Json CastStreamVote(Visit& visit)
{
    const Today today = DayOf(visit.world.clock.Now());
    const std::int64_t answer = visit.GetNumber("vote_index");
    // Week and day must be the server's own, so a dialog left open past midnight can't answer for
    // the day before.
    if (visit.GetNumber("week") != today.week || visit.GetNumber("day") != today.day || answer < 0 || answer > 1
        || visit.world.hidden.Find("vote_day", today.day).IsNothing())
        throw Denial("Nobody asks that today");
    Json& votes = ChangeVotes(visit);
    Json& cast = At(At(votes, "cast"_sym), std::to_string(today.day));
    // Answer 0 counts as an answer, too; only a missing entry lets the vote through.
    if (!cast.IsNothing())
        throw Denial("You have answered already");
    cast = answer;
    Gain(At(votes, "tokens"_sym), 1);
    return Accept();
}

Json ClaimStreamVoteReward(Visit& visit)
{
    const std::int64_t number = visit.GetNumber("day");
    Json& votes = ChangeVotes(visit);
    // ChangeVotes has already moved the rewards of earlier weeks, so a late claim finds its day in
    // "unclaimed" and takes it out.
    if (visit.GetNumber("week") != DayOf(visit.world.clock.Now()).week) { // a dialog that is open still shows it
        Json::List& unclaimed = ListAt(votes, "unclaimed"_sym);
        const auto reward = std::ranges::find(unclaimed, Json(number));
        if (reward == unclaimed.end())
            throw Denial("There is nothing to claim");
        unclaimed.erase(reward);
    } else {
        // This week's reward needs an answer for that day and no claim before. It is marked as
        // claimed before it is given.
        if (!votes["cast"_sym].Has(base::Symbol(std::to_string(number))) || Holds(Items(votes["claimed"_sym]), number))
            throw Denial("There is nothing to claim");
        ListAt(votes, "claimed"_sym).push_back(number);
    }
    return GiveForVotes(visit, visit.world.hidden.Find("vote_day", number)["gifts"_sym]);
}

// Sells each thing once a week.
Json BuyStreamVoteReward(Visit& visit)
{
    const std::int64_t id = visit.GetNumber("stream_shop_item_id");
    const Json& item = visit.world.hidden.Find("vote_item", id);
    Json& votes = ChangeVotes(visit);
    if (item.IsNothing() || Holds(Items(votes["bought"_sym]), id))
        throw Denial("This is sold out");
    const double price = item["cost"_sym].Read("stream_vote"_sym, 0.0);
    visit.CheckPrice(price);
    Spend(At(votes, "tokens"_sym), price);
    // Stays until VotesOf begins a new week without this list.
    ListAt(votes, "bought"_sym).push_back(id);
    return GiveForVotes(visit, item["gifts"_sym]);
}

}
