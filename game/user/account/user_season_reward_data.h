#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// One reward of a season as this account sees it. Locked by what the server says, until the game sees that a reason no
// longer holds.
class UserSeasonRewardData : public base::Object
{
public:
    UserSeasonRewardData(UserSeasonsHandler&, SeasonRewardDef&);
    Ref<UserSeasonRewardData> CopyFor(SeasonRewardDef&) const; // with the same reasons and warnings

    SeasonRewardDef& RewardDef() const { return def; }
    bool IsLocked() const { return !lockedReasons.empty(); }
    bool IsOwned() const;
    bool CanAfford() const;
    bool IsRequiredLevel() const;
    bool IsAvailableForPurchase() const;
    std::vector<std::pair<std::string, std::string>> LockedReasons() const; // key, text; weightiest first
    std::vector<std::string> Warnings;
    bool PassesQuery(RewardQueryFlags) const;

    void SetLockedReasons(std::span<const Symbol> textKeys);
    void AddLockedReason(Symbol textKey);
    void RemoveLockedReason(Symbol textKey);
    void SetWarnings(std::span<const Symbol> textKeys);

private:
    std::string ReasonText(Symbol textKey) const;

    UserSeasonsHandler& seasons;
    SeasonRewardDef& def;
    std::vector<Symbol> lockedReasons; // weightiest first
};

}
