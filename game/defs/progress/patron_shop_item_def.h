#pragma once

#include "engine/core/simple_timer.h"
#include "engine/data/data_def.h"
#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/defs/shop_cost.h"
#include "game/names.h"

namespace game
{

class PatronShopItemDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::string Name;
    std::string Description;
    std::int32_t PatronID = 0;
    std::int32_t GraphicID = 0;
    std::int32_t MaxPerWeek = 0;
    std::int32_t MaxPurchases = 0;
    std::int32_t Order = 0;
    Json::List Effects;
    ShopCost& GetCost() { return cost; }
    Json ShopProperties;
    std::vector<Ref<Requirement>> Requirements;
    bool RequirementsMet() const;
    std::string GetRequirementsString(QuellaneGameInstance*, std::string_view separator) const;
    bool IsReward() const { return MaxPurchases > 0; }
    bool IsValid() const; // whether it may be listed: the store may lack what costs real money

    // The account's copy:
    bool Available = false;
    std::string Reason; // the key of its text
    double InfluenceRequired = 0;
    std::string ReasonText(const PatronDef&) const; // why it isn't available; empty if it is
    std::int32_t AvailableAmount = 0;
    bool CanPurchase() const;
    engine::SimpleTimer WeeklyCooldown;
    void Purchase();
    void ReadUserData(const Json&);
    Ref<PatronShopItemDef> Copy() const;

private:
    bool CostMet() const;

    Json data;
    ShopCost cost{Json()};
};

}
