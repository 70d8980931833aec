#pragma once

#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class ResetTierDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::int32_t ResetCurrencyId = 0;
    std::int32_t TierID = 0;
    std::vector<Ref<ResetUpgradeDef>> UpgradeDefs;
    Json::List Requirements;
    bool RequirementsSatisfied() const;
    std::string GetRequirementsString() const;
    Ref<ResetTierDef> Copy() const; // copies its blessings
};

}
