#pragma once

#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// The blessings of one favor that open together.
class ResetTierDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    void AllDataLoaded() override;
    std::int32_t ResetCurrencyId = 0;
    std::int32_t TierID = 0;
    std::vector<Ref<ResetUpgradeDef>> UpgradeDefs;
    Json::List Requirements;
    bool RequirementsSatisfied() const;
    std::string GetRequirementsString() const; // what is missing
    std::int32_t GetAmountUpgradesPurchased() const; // levels
    Ref<ResetTierDef> Copy() const; // copies its blessings
};

}
