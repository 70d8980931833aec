#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// One tier of a season's rewards as this account sees it.
class UserSeasonRewardTierData : public base::Object
{
public:
    UserSeasonRewardTierData(UserSeasonsHandler&, SeasonRewardTierDef&);
    Ref<UserSeasonRewardTierData> CopyFor(SeasonRewardTierDef&) const; // with the same reasons

    SeasonRewardTierDef& RewardTierDef() const { return def; }
    bool IsLocked() const { return !lockedReasons.empty(); }
    bool IsCollapsed() const; // in the dialog; tiers of one number share it in all seasons
    void SetIsCollapsed(bool to);
    std::string GetLockedString() const; // empty when open

    // Both raise an event when the tier opens.
    void SetLockedReasons(std::vector<Symbol> textKeys);
    void RemoveLockedReason(Symbol textKey); // opens its rewards too

private:
    void TellUnlocked() const;

    UserSeasonsHandler& seasons;
    SeasonRewardTierDef& def;
    std::vector<Symbol> lockedReasons; // one that is there twice must be removed twice
};

}
