#pragma once

#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/defs/scaling_cost.h"
#include "game/names.h"

namespace game
{

enum class ResetUpgradeType { ForCurrency, Global };

// A blessing.
class ResetUpgradeDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::string Name;
    std::int32_t Tier = 0;
    std::int32_t Levels = 0;
    std::int32_t ResetCurrencyID = 0;
    std::int32_t GraphicId = 0;
    bool RemoveGlobalText = false;
    bool ShowCurrentCount = false;
    bool CurrentCountNewline = true;
    ResetUpgradeType Type{};
    const ScalingCost& GetCost() const { return cost; }
    std::vector<Ref<ResetEffect>> Effects;
    std::int32_t Progress = 0; // levels bought, account's copy
    std::string Bonus() const; // what they give, or empty
    void Init(); // before its effects are used
    Ref<ResetUpgradeDef> Copy() const; // with the same effects, without levels

private:
    ScalingCost cost{Json()};
};

}
