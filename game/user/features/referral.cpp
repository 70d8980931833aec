/*
 * Fills a referral from a server record, then tells how far its rewards have come and whether one
 * can be claimed. The three getters share ConditionOf, which hands them an empty Json when a
 * reward has nothing to show. Claiming also needs the claim flags, which are read apart from the
 * progress lists and may differ from them in length.
 */
#include "game/user/features/referral.h"

#include "engine/foundation/safe_read.h"

namespace game
{

void Referral::ReadData(const Json& record)
{
    // A record without this key counts as created by the player, which makes IsMe false.
    IsMe = !SafeRead::Bool(record, "created_by_me"_sym, true);
    if (IsMe)
        WhoInvitedYou = SafeRead::GetString(record, "sent_from"_sym);
    Id = SafeRead::Int(record, "id"_sym, Id);
    Email = SafeRead::GetString(record, "sent_to"_sym, Email);
    RedeemCode = SafeRead::GetString(record, "code"_sym, RedeemCode);
    CurrentRewardIndex = SafeRead::Int(record, "current_reward_index"_sym, CurrentRewardIndex);
    ReferralRewardID = SafeRead::Int(record, "referral_reward_id"_sym, ReferralRewardID);
    CodeRedeemed = SafeRead::Int(record, "code_redeemed"_sym) != 0;
    const std::span<const Json> progresses = record["reward_progress"_sym].Items();
    // Both lists are replaced, not added to, so a record can be read again.
    rewardProgresses.assign(progresses.begin(), progresses.end());
    LocalRewardClaimed.clear();
    for (const std::int32_t status : SafeRead::ListInt(record, "reward_status"_sym))
        LocalRewardClaimed.push_back(status != 0);
}

const Json& Referral::ConditionOf(std::int32_t reward) const
{
    static const Json none;
    if (IsComplete() || reward < 0 || reward >= std::ssize(rewardProgresses))
        return none;
    // A reward may list several conditions; the first one speaks for it.
    const std::span<const Json> conditions = rewardProgresses[static_cast<std::size_t>(reward)].Items();
    return conditions.empty() ? none : conditions.front();
}

std::int32_t Referral::GetProgress(std::int32_t reward) const
{
    return SafeRead::Int(ConditionOf(reward), "progress"_sym);
}

std::int32_t Referral::GetMaxProgress(std::int32_t reward) const
{
    return SafeRead::Int(ConditionOf(reward), "req"_sym);
}

std::string Referral::GetDisplayString(std::int32_t reward) const
{
    return SafeRead::GetString(ConditionOf(reward), "display"_sym);
}

// Rewards are claimed in their order.
bool Referral::CanClaimCode(std::int32_t reward) const
{
    // Reward 0 depends on CodeRedeemed alone, and the later ones wait for it too.
    if (reward == 0 || !CodeRedeemed)
        return CodeRedeemed;
    if (IsComplete() || reward < 0 || reward >= std::ssize(LocalRewardClaimed)
        || reward >= std::ssize(rewardProgresses))
        return false;
    const auto own = LocalRewardClaimed.begin() + reward;
    // With flags true, true, false, reward 2 is open once its progress reaches the goal; with
    // true, false, false it is not.
    return !*own && GetProgress(reward) >= GetMaxProgress(reward)
        && std::all_of(LocalRewardClaimed.begin(), own, [](bool isClaimed) { return isClaimed; });
}

}
