#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class UserSeasonRewardData : public base::Object
{
public:
    SeasonRewardDef& RewardDef() const;
    bool IsLocked() const;
    bool IsOwned() const;
    bool CanAfford() const;
    bool IsRequiredLevel() const;
    bool IsAvailableForPurchase() const;
    std::vector<std::pair<std::string, std::string>> LockedReasons() const; // key, text; weightiest first
    std::vector<std::string> Warnings;
    bool PassesQuery(RewardQueryFlags);
};

}
