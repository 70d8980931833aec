/*
 * Holds a referral campaign read from one JSON record: an end time, a cap on referrals and a list
 * of tiers that pair requirements with rewards.
 */
#pragma once

#include "base/date.h"
#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

struct ReferralReward {
    Json::List Requirements;
    Json::List Rewards;
    std::string Description;
};

class ReferralRewardDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    Ref<StackDisplayNotificationDef> Notification;
    base::Date EndTime;
    std::int32_t MaxReferrals = 0;
    std::vector<ReferralReward> Rewards;
    double GetTimeLeft() const; // below 0: over
};

}
