#pragma once

#include "game/names.h"

namespace game
{

class Referral : public base::Object
{
public:
    void ReadData(const Json&);
    std::int32_t Id = 0;
    std::int32_t CurrentRewardIndex = -1; // −1: all done
    std::int32_t ReferralRewardID = 1;
    bool IsMe = false;
    bool CodeRedeemed = false;
    std::string WhoInvitedYou;
    std::string Email;
    std::string Name;
    std::string RedeemCode;
    std::vector<bool> LocalRewardClaimed;
    std::int32_t GetProgress(std::int32_t) const;
    std::int32_t GetMaxProgress(std::int32_t) const;
    std::string GetDisplayString(std::int32_t) const;
    bool CanClaimCode(std::int32_t) const;
    bool IsComplete() const;
};

}
