/*
 * Finds the rewards and tiers of a season, removes their locks and handles purchases. Definitions
 * give what exists and in which order; the user data beside them holds ownership and lock reasons,
 * and a definition without user data is skipped or counts as not owned. A purchase goes to the
 * server, its answer is applied to the user, and only then are rewards and tiers checked for locks
 * that the purchase has lifted. Each check removes just its own reason, so others can keep a
 * reward or tier locked.
 */
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/season_reward_def.h"
#include "game/server/server_requests.h"
#include "game/user/account/server_message.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_season_data.h"
#include "game/user/account/user_season_reward_data.h"
#include "game/user/account/user_season_reward_tier_data.h"
#include "game/user/account/user_seasons_handler.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/user_loot_handler.h"

namespace game
{

namespace
{

// Combines to 1 | 8 = 9, the filter with which OpenTiers counts claimed rewards.
constexpr auto owned = static_cast<RewardQueryFlags>(
    static_cast<int>(RewardQueryFlags::Owned) | static_cast<int>(RewardQueryFlags::NonRepeatable));

const OstvarsGameDataSet& Definitions()
{
    return OstvarsGameDataSet::Instance();
}

bool Succeeded(const Json& answer)
{
    // The answer must carry both flags; "okay" alone is not enough for a purchase to count.
    return SafeRead::Bool(answer, "okay"_sym) && SafeRead::Bool(answer, "success"_sym);
}

// Calls `code` with each id of a dictionary and its list of text keys.
template <class Code>
void ForEach(const Json& keysByID, const Code& code)
{
    // Anything other than a dictionary is ignored, as are keys that don't read as a whole number.
    if (const Json::Dictionary* const entries = keysByID.AsDictionary())
        for (const auto& [key, value] : *entries)
            if (const auto id = Json(key.Text()).As<std::int32_t>())
                code(*id, SafeRead::ListSymbol(*entries, key.AsSymbol()));
}

}

// --- What there is

UserSeasonRewardData* UserSeasonsHandler::GetUserSeasonRewardData(std::int32_t rewardID) const
{
    return rewards.Get(rewardID);
}

UserSeasonRewardTierData* UserSeasonsHandler::GetUserSeasonRewardTierData(std::int32_t tierDefID) const
{
    // Takes the id of the tier's definition, not its TierID, the number that rewards use within a
    // season.
    return tiers.Get(tierDefID);
}

bool UserSeasonsHandler::HasPurchasedReward(std::int32_t rewardID) const
{
    const UserSeasonRewardData* const reward = GetUserSeasonRewardData(rewardID);
    // An unknown reward counts as not purchased.
    return reward && reward->IsOwned();
}

std::vector<UserSeasonRewardData*> UserSeasonsHandler::GetRewards(std::int32_t seasonID, RewardQueryFlags query) const
{
    // Keeps the order of the definitions, on which GetRandomCoolReward depends. The pointers still
    // belong to this handler.
    std::vector<UserSeasonRewardData*> found;
    for (const SeasonRewardDef* const def : Definitions().GetSeasonRewardsBySeasonID(seasonID))
        if (UserSeasonRewardData* const reward = GetUserSeasonRewardData(def->ID); reward && reward->PassesQuery(query))
            found.push_back(reward);
    return found;
}

std::int32_t UserSeasonsHandler::CountRewards(std::int32_t seasonID, RewardQueryFlags query) const
{
    return static_cast<std::int32_t>(GetRewards(seasonID, query).size());
}

bool UserSeasonsHandler::AnyReward(std::int32_t seasonID, RewardQueryFlags query) const
{
    return !GetRewards(seasonID, query).empty();
}

UserSeasonRewardData* UserSeasonsHandler::GetRandomCoolReward(
    std::int32_t seasonID, std::int32_t amongFirst, RewardQueryFlags query) const
{
    std::vector<UserSeasonRewardData*> found = GetRewards(seasonID, query);
    // Limits the choice to the front of the list: of 10 matches and amongFirst 3, one of the first
    // three is picked. Zero or less sets no limit.
    if (amongFirst > 0 && found.size() > static_cast<std::size_t>(amongFirst))
        found.resize(static_cast<std::size_t>(amongFirst));
    return found.empty() ? nullptr : engine::Utils::GetRandomElement(found);
}

bool UserSeasonsHandler::IsEveryRewardClaimed(
    std::int32_t seasonID, std::int32_t tier, bool checkSeasonPassRewards) const
{
    const auto list = Definitions().GetSeasonRewardDefsBySeasonIDAndTierID(seasonID, tier);
    // A tier without rewards is not claimed, although all_of would be true for an empty list. If
    // pass rewards are not to be checked, they count as claimed even when the player lacks them.
    return !list.empty() && std::ranges::all_of(list, [&](const SeasonRewardDef* reward) {
        return (reward->RequiresPass && !checkSeasonPassRewards) || HasPurchasedReward(reward->ID);
    });
}

UserSeasonRewardTierData* UserSeasonsHandler::GetFirstLockedTierForSeason(std::int32_t seasonID) const
{
    // "First" follows the order of the definitions. Null means that no tier with user data is
    // locked.
    for (const SeasonRewardTierDef* const def : Definitions().GetSeasonRewardTiersBySeasonID(seasonID))
        if (UserSeasonRewardTierData* const tier = GetUserSeasonRewardTierData(def->ID); tier && tier->IsLocked())
            return tier;
    return nullptr;
}

// --- Locks

void UserSeasonsHandler::ReadLockedRewardTiers(const Json& reasonsByTier)
{
    ForEach(reasonsByTier, [this](std::int32_t id, std::vector<Symbol> reasons) {
        // Tiers that are absent from the data keep the reasons they had.
        if (UserSeasonRewardTierData* const tier = GetUserSeasonRewardTierData(id))
            tier->SetLockedReasons(std::move(reasons));
    });
}

// Needs the tiers' locks to be current, so ReadLockedRewardTiers has to run before it when both
// are read.
void UserSeasonsHandler::ReadRewards(const Json& reasonsByReward, const Json& warningsByReward)
{
    ForEach(reasonsByReward, [this](std::int32_t id, std::vector<Symbol> reasons) {
        UserSeasonRewardData* const reward = GetUserSeasonRewardData(id);
        if (!reward)
            return;
        const SeasonRewardTierDef* const def = reward->RewardDef().RewardTierDef;
        const UserSeasonRewardTierData* const tier = def ? GetUserSeasonRewardTierData(def->ID) : nullptr;
        // The lock of the tier is added to the reasons that were read, so that the reward stays
        // locked even if that list is empty. TierUnlocked takes it away again.
        if (tier && tier->IsLocked())
            reasons.push_back("season_reward_locked_tier_locked"_sym);
        reward->SetLockedReasons(reasons);
    });
    // Read separately because a reward can have warnings without any lock reason.
    ForEach(warningsByReward, [this](std::int32_t id, const std::vector<Symbol>& warnings) {
        if (UserSeasonRewardData* const reward = GetUserSeasonRewardData(id))
            reward->SetWarnings(warnings);
    });
}

void UserSeasonsHandler::OpenReachedLevels(std::int32_t seasonID, std::int32_t level)
{
    // Level 10 lifts this reason from tiers that require 10 or less, while one that requires 11
    // keeps it. A lower level doesn't bring a reason back.
    for (const SeasonRewardTierDef* const def : Definitions().GetSeasonRewardTiersBySeasonID(seasonID))
        if (UserSeasonRewardTierData* const tier = GetUserSeasonRewardTierData(def->ID);
            tier && def->RequiredSeasonLevel <= level)
            tier->RemoveLockedReason("season_tier_locked_reach_level"_sym);
    // Rewards have a required level of their own, independent of their tier's, so they are checked
    // separately.
    for (UserSeasonRewardData* const reward : GetRewards(seasonID, RewardQueryFlags::All))
        if (reward->RewardDef().RequiredLevel <= level)
            reward->RemoveLockedReason("season_reward_locked_not_req_lvl"_sym);
}

void UserSeasonsHandler::TierUnlocked(const UserSeasonRewardTierData& tier)
{
    // The season and TierID together find the rewards, as a TierID is looked up within its season.
    const SeasonRewardTierDef& def = tier.RewardTierDef();
    for (const SeasonRewardDef* const reward :
        Definitions().GetSeasonRewardDefsBySeasonIDAndTierID(def.SeasonID, def.TierID))
        if (UserSeasonRewardData* const data = GetUserSeasonRewardData(reward->ID);
            data && reward->ReqTierIDUnlocked == def.TierID)
            data->RemoveLockedReason("season_reward_locked_tier_locked"_sym);
}

void UserSeasonsHandler::RemoveTierLockedReasonFromRewardsInUnlockedTiers(std::span<const std::int32_t> tierDefIDs)
{
    for (const std::int32_t id : tierDefIDs) {
        const UserSeasonRewardTierData* const tier = GetUserSeasonRewardTierData(id);
        // A tier that is still locked keeps the reason on its rewards, so callers may pass ids
        // without checking them first.
        if (!tier || tier->IsLocked())
            continue;
        const SeasonRewardTierDef& def = tier->RewardTierDef();
        // Applies to every reward of the tier; ReqTierIDUnlocked is not compared here as it is in
        // TierUnlocked.
        for (const SeasonRewardDef* const reward :
            Definitions().GetSeasonRewardDefsBySeasonIDAndTierID(def.SeasonID, def.TierID))
            if (UserSeasonRewardData* const data = GetUserSeasonRewardData(reward->ID))
                data->RemoveLockedReason("season_reward_locked_tier_locked"_sym);
    }
}

// --- Purchases

void UserSeasonsHandler::PurchaseReward(std::int32_t rewardID, Callback<void(bool success)> done)
{
    ServerRequests::Instance().PurchaseSeasonReward(rewardID, Bind(this, [this, rewardID, done](const Json& answer) {
        const Json& result = answer["purchase_result"_sym];
        // The answer is applied first, because RewardPurchased decides by what the user owns.
        const bool success = TakePurchase(answer, result);
        if (success)
            RewardPurchased(rewardID);
        // Called for a refusal too, and after the locks are updated, so the caller can show the
        // new state at once.
        done(success);
    }));
}

void UserSeasonsHandler::PurchaseRewards(std::span<const std::int32_t> rewardIDs, Callback<void(bool success)> done)
{
    ServerRequests::Instance().PurchaseSeasonRewards(rewardIDs, Bind(this, [this, done](const Json& answer) {
        const Json& result = answer["purchase_result"_sym];
        const bool success = TakePurchase(answer, result);
        if (success) {
            // Success doesn't mean that everything was bought. If three were asked for and the
            // server lists two, only those two are processed, the message is shown and `done`
            // still gets true.
            for (const std::int32_t id : SafeRead::ListInt(result, "successful_purchase_ids"_sym))
                RewardPurchased(id);
            if (result.Has("error_msg"_sym)) // not all were bought
                ShowServerMessage(SafeRead::GetString(result, "error_msg"_sym));
        }
        done(success);
    }));
}

void UserSeasonsHandler::RedeemBonusTokens(
    std::int32_t seasonID, std::int32_t count, Callback<void(const std::vector<std::int32_t>* rewardIDs)> done)
{
    ServerRequests::Instance().RedeemBonusSeasonTokens(seasonID, count, Bind(this, [this, done](const Json& answer) {
        const Json& result = answer["redeem_result"_sym];
        // Nothing is applied on a refusal, and null tells it apart from a success with an empty
        // list.
        if (!TakePurchase(answer, result))
            return done(nullptr);
        const std::vector<std::int32_t> received = SafeRead::ListInt(result, "reward_ids_received"_sym);
        // The list lives only during this call; whoever needs it later must copy it.
        done(&received);
    }));
}

bool UserSeasonsHandler::TakePurchase(const Json& answer, const Json& result)
{
    // Returns before the user is changed. The result is passed separately because purchases and
    // token redemptions keep it under different keys.
    if (!Succeeded(answer))
        return false;
    QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    ParentUser().ReadActions(party, answer);
    ParentUser().LootHandler().ProcessChestLoot(
        party, result["loot_details"_sym], false, LootSourceType::Seasons, true, true);
    return true;
}

void UserSeasonsHandler::RewardPurchased(std::int32_t rewardID)
{
    if (const SeasonRewardDef* const reward = Definitions().GetSeasonRewardDefByID(rewardID)) {
        // Locks are lifted before the event fires, so its listeners see what has opened. A reward
        // without a definition only raises the event.
        OpenRewardsOfBoughtTier(*reward);
        OpenTiers(reward->SeasonID);
    }
    ParentUser().EventDispatcher().FireSeasonRewardPurchased(rewardID);
}

// Some rewards wait until all others of their tier are bought.
void UserSeasonsHandler::OpenRewardsOfBoughtTier(const SeasonRewardDef& bought)
{
    const auto list = Definitions().GetSeasonRewardDefsBySeasonIDAndTierID(bought.SeasonID, bought.TierID);
    // Rewards that wait for the others are left out, or they would block themselves. With A and B
    // ordinary and C waiting, buying A changes nothing, and buying B then opens C.
    if (std::ranges::any_of(list, [this](const SeasonRewardDef* reward) {
            return !reward->RequiresAllTierItemsBought() && !HasPurchasedReward(reward->ID);
        }))
        return;
    for (const SeasonRewardDef* const reward : list)
        if (UserSeasonRewardData* const data = GetUserSeasonRewardData(reward->ID);
            data && reward->RequiresAllTierItemsBought())
            data->RemoveLockedReason("season_reward_locked_bought_all_items"_sym);
}

// Some tiers wait until enough rewards, or those of all other tiers, are bought.
void UserSeasonsHandler::OpenTiers(std::int32_t seasonID)
{
    // Counted once for the season, as lifting locks doesn't change what is owned.
    const std::int32_t count = CountRewards(seasonID, owned);
    const bool hasPass = HasSeasonPass(seasonID);
    const auto all = Definitions().GetSeasonRewardsBySeasonID(seasonID);
    for (const SeasonRewardTierDef* const def : Definitions().GetSeasonRewardTiersBySeasonID(seasonID)) {
        UserSeasonRewardTierData* const tier = GetUserSeasonRewardTierData(def->ID);
        if (!tier)
            continue;
        // Tells which rewards still stand in the way of "all bought". Those of the tier's excluded
        // TierID, repeatable ones and, without the pass, those that require it are not counted, so
        // a player without the pass can still meet the condition.
        const auto isMissing = [&](const SeasonRewardDef* reward) {
            return reward->TierID != def->ExcludeTierIDForBoughtAllSeasonItemsReq && (hasPass || !reward->RequiresPass)
                && !reward->IsRepeatable && !HasPurchasedReward(reward->ID);
        };
        if (def->RequiresBoughtAllSeasonItems && std::ranges::none_of(all, isMissing))
            tier->RemoveLockedReason("season_reward_locked_bought_all_tiers"_sym);
        // A requirement below 1 means that the tier has none. With 5 required, 4 owned rewards
        // leave the reason in place and the fifth removes it.
        if (def->RequiredNumberOfRewardsClaimed >= 1 && def->RequiredNumberOfRewardsClaimed <= count)
            tier->RemoveLockedReason("season_tier_locked_bought_rewards"_sym);
    }
}

}
