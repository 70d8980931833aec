#pragma once

#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class UserSeasonRewardTierData : public base::Object
{
public:
    SeasonRewardTierDef& RewardTierDef() const;
    bool IsLocked() const;
    bool IsCollapsed() const;
    void SetIsCollapsed(bool to);
    std::string GetLockedString() const; // empty when open
};

}
