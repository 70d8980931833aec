#pragma once

#include "game/names.h"

namespace game
{

// An invitation to the game, from the player to a friend or the other way round. Each reward has conditions of its own;
// that of the first is the friend's code.
class Referral : public base::Object
{
public:
    void ReadData(const Json&);
    std::int32_t Id = 0;
    std::int32_t CurrentRewardIndex = -1; // −1: all done
    std::int32_t ReferralRewardID = 1;
    bool IsMe = false; // the player was invited
    bool CodeRedeemed = false;
    std::string WhoInvitedYou;
    std::string Email;
    std::string Name;
    std::string RedeemCode;
    std::vector<bool> LocalRewardClaimed;

    // Take the index of a reward. 0 and empty when there is no such reward, or nothing is left to do.
    std::int32_t GetProgress(std::int32_t) const;
    std::int32_t GetMaxProgress(std::int32_t) const;
    std::string GetDisplayString(std::int32_t) const;
    bool CanClaimCode(std::int32_t) const;
    bool IsComplete() const { return CurrentRewardIndex == -1; }

private:
    const Json& ConditionOf(std::int32_t reward) const;

    Json::List rewardProgresses; // lists of conditions
};

}
