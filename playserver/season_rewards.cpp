/*
 * Decides which rewards of a season an account may have and books them: bought with the season's
 * currency, drawn for tokens, or given once the season is past. All three ways work on the
 * account's record of the season, where `rewards_purchased` keeps a reward from being claimed
 * twice and `bonus_tokens` counts the draws left. The record is changed first, then Award books
 * the contents and its entries become the loot. Buffs don't pass through Award: a purchase writes
 * them into the record, and the other two ways drop them.
 */
#include "playserver/season_rewards.h"

#include "base/random.h"
#include "playserver/history.h"
#include "playserver/rewards.h"
#include "playserver/seasons.h"
#include "playserver/visit.h"

namespace playserver
{

namespace
{

// Rewards of this tier can't be claimed by level; DrawBonus picks from them alone.
constexpr std::int64_t bonusTier = 2;

std::vector<const Json*> RewardsOf(const World& world, const Json& season)
{
    std::vector<const Json*> rewards;
    for (const Json& reward : Items(world.definitions.Records("season_reward")))
        if (reward["season_id"_sym] == season["id"_sym])
            rewards.push_back(&reward);
    return rewards;
}

bool IsOfBonusTier(const Json& reward)
{
    return NumberOf(reward, "tier_id"_sym) == bonusTier;
}

// Why a reward or a tier is closed, as names of texts.
Json::List LockedBy(const Json& record, std::int64_t level, const char* reason)
{
    return NumberOf(record, "level"_sym) < level ? Json::List{reason} : Json::List();
}

// The cost isn't looked at here: BuyReward compares it itself, while ClaimForPastSeasons takes no
// payment.
bool CanBeClaimed(const Json& record, const Json& reward)
{
    const Json::List& claimed = Items(record["rewards_purchased"_sym]);
    return !IsOfBonusTier(reward) && NumberOf(record, "level"_sym) >= NumberOf(reward, "required_level"_sym)
        && (!reward.Read("requires_pass"_sym, false) || HasSeasonPass(record))
        && std::ranges::find(claimed, reward["id"_sym]) == claimed.end();
}

// The contents of a reward without buffs, which end with their season.
Json::List Lasting(const Json& reward)
{
    Json::List effects = Items(reward["effects"_sym]);
    std::erase_if(effects, [](const Json& effect) { return effect.Has("buff_ids"_sym); });
    return effects;
}

// Each draw is made from the whole list, so the same reward can come up more than once and `count`
// may exceed the number of rewards. The result is empty if the season has no bonus rewards.
std::vector<const Json*> DrawBonus(const World& world, const Json& season, std::int64_t count)
{
    std::vector<const Json*> rewards = RewardsOf(world, season), drawn;
    std::erase_if(rewards, [](const Json* reward) { return !IsOfBonusTier(*reward); });
    for (std::int64_t i = 0; i < count && !rewards.empty(); ++i)
        drawn.push_back(
            rewards[static_cast<std::size_t>(base::SharedRandom().Next(0, static_cast<std::int32_t>(rewards.size())))]);
    return drawn;
}

}

// `record` and `told` may be the same object, as in SeasonDetails: the two names written here are
// not among those read from the record. Each tier and reward of the season gets an entry, and an
// empty list means that it is open.
void TellLocks(const World& world, const Json& season, const Json& record, Json& told)
{
    Json& tiers = At(told, "reward_tiers_locked"_sym) = Json::Dictionary();
    for (const Json& tier : Items(world.definitions.Records("season_reward_tier")))
        if (tier["season_id"_sym] == season["id"_sym]) {
            // Only the first requirement counts. A tier without requirements is compared with
            // level 0.
            const Json::List& needs = Items(tier["requirements"_sym]);
            At(tiers, tier.Read("id"_sym, std::string())) = LockedBy(
                record, needs.empty() ? 0 : NumberOf(needs.front(), "level"_sym), "season_tier_locked_reach_level");
        }
    Json& rewards = At(told, "reward_items_locked"_sym) = Json::Dictionary();
    for (const Json* const reward : RewardsOf(world, season)) {
        Json::List reasons
            = LockedBy(record, NumberOf(*reward, "required_level"_sym), "season_reward_locked_not_req_lvl");
        if (reward->Read("requires_pass"_sym, false) && !HasSeasonPass(record))
            reasons.push_back("season_item_locked_pass");
        At(rewards, reward->Read("id"_sym, std::string())) = std::move(reasons);
    }
}

void TellWarnings(const World& world, const Account& account, const Json& season, Json& told)
{
    Json& warnings = At(told, "reward_item_warnings"_sym) = Json::Dictionary();
    for (const Json* const reward : RewardsOf(world, season)) {
        const bool isOwned = std::ranges::any_of(
            Items((*reward)["effects"_sym]), [&](const Json& effect) { return IsOwned(account, effect); });
        At(warnings, reward->Read("id"_sym, std::string()))
            = isOwned ? Json::List{"season_reward_owned"} : Json::List(); // clients keep what isn't named
    }
}

std::optional<Json::List> BuyReward(const World& world, Account& account, std::int64_t id)
{
    const Json& reward = world.definitions.Find("season_reward", id);
    Json& record = ClaimableRecord(world, account);
    const std::int64_t cost = NumberOf(reward, "cost"_sym);
    // The checks come before currency or rewards are touched, so a refusal costs the account
    // nothing.
    if (reward["season_id"_sym] != record["id"_sym] || !CanBeClaimed(record, reward)
        || NumberOf(record, "currency"_sym) < cost)
        return {};
    Gain(At(record, "currency"_sym), -cost);
    At(record, "rewards_purchased"_sym).Append(id);
    Json::List loot;
    for (const Json& effect : Items(reward["effects"_sym]))
        for (const Json& buff : Items(effect["buff_ids"_sym])) {
            // Buffs are kept in the record of the season, so they go no further than it does.
            // Lasting leaves them out of what Award gets below.
            At(record, "active_season_buffs"_sym).Append(buff);
            loot.emplace_back().Set("unlock_season_buff"_sym, buff);
        }
    std::ranges::move(Award(world, account, Lasting(reward)), std::back_inserter(loot));
    return loot;
}

std::vector<std::int64_t> RedeemTokens(const World& world, Account& account, std::int64_t count, Json::List& loot)
{
    if (count < 1 || count > 1000)
        throw Refusal("So many tokens can't be redeemed");
    Json& tokens = At(ClaimableRecord(world, account), "bonus_tokens"_sym);
    // With 3 tokens and a request for 5, 3 are spent and 3 rewards drawn. With no tokens the count
    // is 1, not 0, so Spend is still asked for one.
    count = std::clamp<std::int64_t>(tokens.To<std::int64_t>(0), 1, count); // the game asks for five, or for one
    Spend(tokens, static_cast<double>(count));
    std::vector<std::int64_t> drawn;
    for (const Json* const reward : DrawBonus(world, LatestSeason(world), count)) {
        drawn.push_back(NumberOf(*reward, "id"_sym));
        std::ranges::move(Award(world, account, Lasting(*reward)), std::back_inserter(loot));
    }
    if (drawn.empty())
        throw Refusal("This season has no bonus rewards");
    return drawn;
}

void ClaimForPastSeasons(const World& world, Account& account)
{
    // These point into the definitions, not into the account. Award is called only after the loop,
    // so that nothing it does to the account can disturb the records being walked.
    std::vector<const Json*> reached;
    for (Json& record : ListAt(account.details, "season_details"_sym)) {
        const Json& season = world.definitions.Find("season", NumberOf(record, "id"_sym));
        if (season.IsNothing() || !IsPast(world, season, record))
            continue;
        // A reward that holds nothing but buffs is passed over and stays unmarked.
        for (const Json* const reward : RewardsOf(world, season))
            if (CanBeClaimed(record, *reward) && !Lasting(*reward).empty()) {
                At(record, "rewards_purchased"_sym).Append((*reward)["id"_sym]);
                reached.push_back(reward);
            }
        if (const std::int64_t tokens = NumberOf(record, "bonus_tokens"_sym); tokens > 0) {
            // Cleared before the draw, as the rewards above are marked when they are collected:
            // the next call finds nothing left to give.
            record.Set("bonus_tokens"_sym, 0);
            std::ranges::copy(DrawBonus(world, season, tokens), std::back_inserter(reached));
        }
    }
    Json::List loot;
    for (const Json* const reward : reached)
        std::ranges::move(Award(world, account, Lasting(*reward)), std::back_inserter(loot));
    if (!loot.empty())
        NoteGifts(world, account, "season_rewards_at_end", loot);
}

}
