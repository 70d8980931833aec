#pragma once

#include "engine/data/data_def.h"
#include "game/app/forward.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/defs/forward.h"
#include "game/defs/scaling_cost.h"
#include "game/names.h"

namespace game
{

class PatronPerkDef : public engine::DataDef, public IEffectSource
{
public:
    void ReadData(const Json& record) override;
    std::string Name;
    std::int32_t PatronID = 0;
    std::int32_t GraphicID = 0;
    std::int32_t Type = 0;
    std::int32_t TierID = 0;
    std::int32_t Levels = 0;
    std::vector<Ref<LevelEffect>> Effects;
    bool IsLocal() const { return Type == 1; } // acts for parties that play for its patron
    bool IsGlobal() const { return Type == 2; }

    // The account's copy:
    bool IsPurchased = false;
    std::int32_t Level = 0;
    double PurchaseCost() const { return cost.GetLevelCost(Level); } // of the next level
    std::string PurchaseCostString() const;
    double CostOfLast(std::int32_t levels) const;
    bool IsMaxLevel() const { return Level == Levels; }
    std::string EffectDescription(QuellaneGameInstance&) const;
    void ReadUserData(const Json&);
    Ref<PatronPerkDef> Copy() const;
    void Renew(const PatronPerkDef& definition); // a copy, which keeps its level
    void ReadCost(const Json& record) { cost = ScalingCost(record["cost"_sym]); } // its effects may be in force

    base::Object& AsObject() override { return *this; }

private:
    Json data;
    ScalingCost cost{Json()};
};

}
