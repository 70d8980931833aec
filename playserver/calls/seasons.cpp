/*
 * Answers requests about the season: showing its details, buying rewards, trading in bonus tokens
 * and swapping a daily quest. Where loot is given, it is noted in the history, then turned into
 * the actions that tell the client its new amounts, and last moved into the answer. That order
 * must stay, as the list can't be read once it is moved.
 */
#include "playserver/seasons.h"

#include "playserver/amounts.h"
#include "playserver/calls.h"
#include "playserver/challenges.h"
#include "playserver/history.h"
#include "playserver/season_rewards.h"

namespace playserver
{

namespace
{

// Use the returned reference before adding to the list again, as growth may move the entries.
Json& Tell(Json::List& actions, const char* name, base::Symbol key, const Json& value)
{
    Json& action = actions.emplace_back();
    action.Set("action"_sym, name);
    action.Set(key, value);
    return action;
}

}

Json GetSeasonDetails(Visit& visit)
{
    Json answer = Accept();
    answer.Set("okay"_sym, true);
    Json& defines = At(answer, "defines"_sym);
    TellSeasonDefines(visit.world, defines);
    answer.Set("season_details"_sym, SeasonDetails(visit.world, visit.GetAccount()));
    return answer;
}

// Buys one reward, or as many of a list as can be had.
Json PurchaseSeasonReward(Visit& visit)
{
    const World& world = visit.world;
    const Json ids = visit.request.Has("reward_ids") ? visit.GetJson("reward_ids")
                                                     : Json(Json::List{visit.GetNumber("reward_id")});
    Account& account = visit.Change();
    Json::List loot, bought, actions;
    // A reward that BuyReward turns down is skipped and the others still go through. With three
    // ids of which two succeed, the answer has okay true, two purchased ids and an error_msg as
    // well.
    for (const Json& id : Items(ids))
        if (std::optional<Json::List> held = BuyReward(world, account, id.To<std::int64_t>(-1))) {
            std::ranges::move(*held, std::back_inserter(loot));
            bought.push_back(id);
            Tell(actions, "set_season_reward_purchased", "reward_id"_sym, id);
        }
    NoteGifts(world, account, "season_gifts", loot);
    // Read after the loop, so one action carries the balance left by the whole batch.
    Tell(actions, "season_spend_currency", "currency_after"_sym,
        ClaimableRecord(world, account).Read("currency"_sym, std::int64_t(0)));
    std::ranges::move(AmountsAfter(account, loot, Added::AllButChests), std::back_inserter(actions));

    Json answer = Accept();
    answer.Set("okay"_sym, !bought.empty());
    answer.Set("actions"_sym, std::move(actions));
    Json& result = At(answer, "purchase_result"_sym);
    result.Set("loot_details"_sym, std::move(loot));
    // The sizes are compared before bought is moved away below. An empty list of ids gives okay
    // false without an error_msg.
    if (bought.size() < Items(ids).size())
        result.Set("error_msg"_sym, "This reward can't be had yet");
    result.Set("successful_purchase_ids"_sym, std::move(bought));
    return answer;
}

Json RedeemBonusSeasonTokens(Visit& visit)
{
    const World& world = visit.world;
    Account& account = visit.Change();
    // A client that still shows another season than the latest is turned away before RedeemTokens
    // runs.
    if (Json(visit.GetNumber("season_id")) != LatestSeason(world)["id"_sym])
        throw Refusal("This season is over");
    Json::List loot, received;
    for (const std::int64_t id : RedeemTokens(world, account, visit.GetNumber("token_count"), loot))
        received.push_back(id);
    NoteGifts(world, account, "season_gifts", loot);
    Json::List actions = AmountsAfter(account, loot, Added::AllButChests);
    Tell(actions, "season_spend_bonus_tokens", "bonus_tokens_after"_sym,
        ClaimableRecord(world, account)["bonus_tokens"_sym]);
    Json answer = Accept();
    answer.Set("okay"_sym, true);
    answer.Set("actions"_sym, std::move(actions));
    Json& result = At(answer, "redeem_result"_sym);
    result.Set("loot_details"_sym, std::move(loot));
    result.Set("reward_ids_received"_sym, std::move(received));
    return answer;
}

Json ReplaceSeasonDaily(Visit& visit)
{
    const World& world = visit.world;
    const std::int64_t slot = visit.GetNumber("slot_id");
    Json answer = Accept();
    SeasonRecord(world, visit.Change());
    // A failed swap isn't thrown: the answer still carries the current quests, next to okay false.
    const bool isReplaced = ReplaceDaily(world, visit.Change(), slot);
    answer.Set("okay"_sym, isReplaced);
    if (!isReplaced)
        answer.Set("error_msg"_sym, "This quest was replaced or completed today");
    const Json details = SeasonDetails(world, visit.GetAccount());
    answer.Set("daily_quests_replaced"_sym, details["season_data"_sym].Items()[0]["daily_quests_replaced"_sym]);
    const Json sets = ChallengeSets(world, visit.GetAccount());
    // The pointer leads into sets, so that list must stay a named local until the copy is made.
    // Without a matching set, random_challenges is left out.
    if (const Json* const set
        = FindRecord(sets, "challenge_set_id"_sym, CurrentSeason(world).Read("challenge_set_id"_sym, std::int64_t(0))))
        answer.Set("random_challenges"_sym, (*set)["user_data"_sym]["random_challenges"_sym]);
    return answer;
}

}
