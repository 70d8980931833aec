/*
 * Adds bonus tiers to the early seasons as the account's level rises. ExtendBonusTiers works out
 * up to which level rewards are to be shown and adds tiers until the last one reaches it.
 * AddBonusTier makes each as a copy of one of the season's own, with new ids and higher levels.
 * Copies go into the shared definitions and into the handler's maps, so the account's data should
 * be loaded first.
 */
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/season_reward_def.h"
#include "game/user/account/user_season_reward_data.h"
#include "game/user/account/user_season_reward_tier_data.h"
#include "game/user/account/user_seasons_handler.h"

// The first seasons have bonus rewards without end: their few bonus tiers are repeated, always a page beyond the
// account's level. The server counts ids and levels in the same way.
namespace game
{

namespace
{

constexpr std::int32_t lastEndlessSeason = 4;
constexpr std::int32_t rewardsPerPage = 6;
// Limits, in case the server sends nonsense
constexpr std::int32_t highestLevel = 100000;
constexpr std::int32_t mostTiers = 1000;

constexpr std::int32_t firstBonusTier = SeasonRewardTierDef::FirstBonusRewardTrackTierID;

template <class List>
std::int32_t HighestLevel(const List& rewards)
{
    std::int32_t level = 0;
    for (const SeasonRewardDef* const reward : rewards)
        level = std::max(level, reward->RequiredLevel);
    return level;
}

}

std::int32_t UserSeasonsHandler::GetHighestLevelBonusRewardToShow(std::int32_t seasonID) const
{
    const std::int32_t level = std::clamp(GetSeasonLevel(seasonID), -1, highestLevel);
    const std::int32_t last
        = HighestLevel(OstvarsGameDataSet::Instance().GetSeasonRewardDefsBySeasonIDAndTierID(seasonID, firstBonusTier));
    // While a whole page of the first bonus tier still lies ahead, its last level is enough.
    // Beyond that, the level is rounded up to a full page and one more is added: if the tier ends
    // at 30, level 24 gives 30, while levels 25 and 30 both give 36.
    if (level <= last - rewardsPerPage)
        return last;
    return (level / rewardsPerPage + (level % rewardsPerPage > 0 ? 2 : 1)) * rewardsPerPage;
}

void UserSeasonsHandler::ExtendBonusTiers(std::int32_t seasonID)
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    if (seasonID > lastEndlessSeason)
        return;
    const auto own = std::ranges::count_if(definitions.GetSeasonRewardTiersBySeasonID(seasonID),
        [](const SeasonRewardTierDef* tier) { return tier->IsBaseBonusTier(); });
    const std::int32_t target = GetHighestLevelBonusRewardToShow(seasonID);
    // If the first bonus tier were 5 and the season had three of its own, lastOwn would be 7. Tier
    // 8 is then copied from 5, 9 from 6, 10 from 7 and 11 from 5 again.
    const std::int32_t lastOwn = firstBonusTier - 1 + static_cast<std::int32_t>(own);
    std::int32_t source = firstBonusTier;
    for (std::int32_t last = lastOwn; last < mostTiers; ++last) {
        const auto rewards = definitions.GetSeasonRewardDefsBySeasonIDAndTierID(seasonID, last);
        // A tier without rewards ends the loop too, as it gives no level to go on from.
        if (own == 0 || rewards.empty() || HighestLevel(rewards) >= target)
            return;
        const SeasonRewardTierDef* const tier = definitions.GetSeasonRewardTierDefBySeasonIDAndTierID(seasonID, source);
        // Tiers added by an earlier call are skipped, so this can run after each level change. The
        // source still moves on, to keep the pattern.
        if (tier && !definitions.GetSeasonRewardTierDefBySeasonIDAndTierID(seasonID, last + 1))
            AddBonusTier(*tier, last + 1);
        source = source == lastOwn ? firstBonusTier : source + 1;
    }
}

void UserSeasonsHandler::AddBonusTier(const SeasonRewardTierDef& source, std::int32_t number)
{
    OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    // Gives each tier number a range of ids of its own, as long as the source ids lie from 1 to
    // GreatestTableID.
    const std::int32_t idOffset = number * SeasonRewardTierDef::GreatestTableID;
    const Ref<SeasonRewardTierDef> tier = source.Copy();
    tier->TierID = number;
    tier->ID = source.ID + idOffset;
    definitions.AddSeasonRewardTier(tier);
    if (const UserSeasonRewardTierData* const data = GetUserSeasonRewardTierData(source.ID))
        tiers[tier->ID] = data->CopyFor(*tier);

    // The registry's lists change while rewards are added.
    const auto found = definitions.GetSeasonRewardDefsBySeasonIDAndTierID(source.SeasonID, source.TierID);
    std::vector<SeasonRewardDef*> repeated(found.begin(), found.end());
    if (repeated.empty())
        return;
    std::ranges::stable_sort(repeated, {}, &SeasonRewardDef::RequiredLevel);
    std::int32_t highest = 0; // of all seasons
    for (const Ref<SeasonRewardDef>& reward : definitions.SeasonRewardDefines())
        highest = std::max(highest, reward->RequiredLevel);
    // The copies follow directly on the highest level and keep their spacing: with a highest of 30
    // and originals at 7 to 12, the offset is 24 and the copies need 31 to 36. This relies on the
    // sorting above, which puts the lowest level in front.
    const std::int32_t levelOffset = highest + 1 - repeated.front()->RequiredLevel;
    const std::int32_t level = GetSeasonLevel(source.SeasonID);
    for (const SeasonRewardDef* const original : repeated) {
        const Ref<SeasonRewardDef> reward = original->Copy();
        reward->RewardTierDef = tier;
        reward->TierID = number;
        reward->ID = original->ID + idOffset;
        reward->RequiredLevel = original->RequiredLevel + levelOffset;
        definitions.AddSeasonReward(reward);
        const UserSeasonRewardData* const data = GetUserSeasonRewardData(original->ID);
        if (!data)
            continue;
        const Ref<UserSeasonRewardData> copy = data->CopyFor(*reward);
        // The copied reasons belong to the original's lower level, so the level reason is decided
        // anew. The others are kept.
        if (level < reward->RequiredLevel)
            copy->AddLockedReason("season_reward_locked_not_req_lvl"_sym);
        else
            copy->RemoveLockedReason("season_reward_locked_not_req_lvl"_sym);
        rewards[reward->ID] = copy;
    }
}

}
