#pragma once

#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// The rewards of a reset, as the server tells them.
class ResetDetailsData
{
public:
    explicit ResetDetailsData(const Json&);
    bool ObjectiveCompleted = false;
    std::int32_t AdventureID = 0;
    std::int32_t HighestAreaUnlocked = 0;
    std::vector<std::int32_t> CampaignsUnlocked;
    std::vector<std::int32_t> LocationsUnlocked;
    std::vector<std::int32_t> AdventuresUnlocked;
    std::vector<Symbol> PathsUnlocked;
    double ResetCurrencyAmount = 0;
    std::vector<Ref<AdventureRewardData>> Rewards;
    // The adventure's campaign and map; 0 and null when it is unknown.
    std::int32_t CampaignID() const;
    MapDef* Map() const;
};

}
