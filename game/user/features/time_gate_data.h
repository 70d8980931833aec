#pragma once

#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// A time gate: adventures of one hero that can be played for some days.
class TimeGateData : public base::Object
{
public:
    explicit TimeGateData(const Json& record);

    std::int32_t ValdrunID = 0;
    std::int32_t AdventureID = 0;
    std::int32_t EventTitleGraphicID = 0;
    std::int32_t Popularity = 0;
    std::int32_t EventTime = 0;
    std::int32_t ItemLevel = 0;
    std::int32_t Cost = 0; // pieces, 0: free
    bool Blackout = false; // can't be opened now
    std::string ValdrunName() const;
    AdventureDef* GetAdventureDef() const;
    std::string Goals() const; // a line for each of the first two adventures; what matters stands in braces

    // By adventure: the first, the second, the variant. Lists may be shorter.
    std::vector<std::int32_t> ObjectiveLevels; // areas
    std::vector<std::vector<Ref<AdventureRewardData>>> Rewards;
    std::vector<bool> RewardsClaimed;
};

}
