/*
 * Declares a promotion with an end date, raw details and an optional link to a referral programme.
 */
#pragma once

#include "base/date.h"
#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class MarketingPromotionDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::string Name;
    base::Date EndDate;
    Json Details;
    // Empty when no programme is named, so that no id needs to stand for none.
    std::optional<std::int32_t> ReferralId;
    Callback<void(MarketingPromotionDef&)> OnFinish;
    double GetTimeUntilEnd() const; // seconds, below 0: over
    ReferralRewardDef* GetReferralRewardDef() const; // the programme that it announces, or none
};

}
