#pragma once

#include "base/date.h"
#include "engine/data/data_def.h"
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
    std::optional<std::int32_t> ReferralId;
    Callback<void(MarketingPromotionDef&)> OnFinish;
    double GetTimeUntilEnd() const;
};

}
