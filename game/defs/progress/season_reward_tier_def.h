/*
 * Holds a reward tier of a season and the conditions that open it. The id tells table tiers from
 * generated ones, and TierID tells the normal track from the bonus tracks.
 */
#pragma once

#include "engine/data/data_def.h"
#include "game/names.h"

namespace game
{

class SeasonRewardTierDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::int32_t SeasonID = 0;
    std::int32_t TierID = 0;
    std::int32_t RequiredSeasonLevel = 0;
    // Stays 0 without such a requirement, and is -1 if the requirement names no tier to exclude.
    std::int32_t ExcludeTierIDForBoughtAllSeasonItemsReq = 0;
    std::int32_t RequiredNumberOfRewardsClaimed = 0;
    bool RequiresBoughtAllSeasonItems = false;
    bool HideIfLocked = false;
    // Further bonus tracks are copies of the first one, with ids above those of the table.
    static constexpr std::int32_t GreatestTableID = 100000;
    bool IsGenerated() const { return ID > GreatestTableID; }
    // TierID 2 with id 40 qualifies; the same TierID with id 100001 is a generated copy and
    // doesn't.
    bool IsBaseBonusTier() const { return TierID > NormalRewardTrackTierID && !IsGenerated(); }
    Ref<SeasonRewardTierDef> Copy() const;
    static constexpr std::int32_t NormalRewardTrackTierID = 1;
    static constexpr std::int32_t FirstBonusRewardTrackTierID = 2;
};

}
