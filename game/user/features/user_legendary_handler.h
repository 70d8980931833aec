#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"

namespace game
{

class UserLegendaryHandler : public UserDataHandler
{
public:
    static std::string PointsName(); // "Scales of Zhavarr"
    static constexpr std::int32_t PointsGraphicID = 11040;
    static constexpr std::int32_t PointsMaxDecimals = 0;
    static constexpr std::int32_t MaxNumberOfLegendaryEffectOnHeroLoot = 3;
    // The setter tells.
    Quad Points() const;
    void SetPoints(Quad to);
    Quad Cost;
    Quad GetCostByHeroID(std::int32_t heroID) const;
    bool HasCachedValueForHeroCost(std::int32_t heroID) const; // it has a cost of its own
    bool CanReforge() const;
    bool CanReforgeByHeroID(std::int32_t heroID) const;
    std::vector<LegendaryEffectDef*> GetHeroPossibleEffects(std::int32_t heroID) const;
    void CraftLegendaryEquipment(LootDef&, Callback<void()> done);
    void UpgradeLegendaryEquipment(LootDef&, Callback<void()> done);
    void ChangeLegendaryEquipment(LootDef&, Callback<void()> done); // done only after success
    // (done only after success): nothing, not even done, while one is under way.
    void RefreshData(Callback<void()> done = {});
    float TimeToReduction() const; // seconds, 0 when no timer runs
    Event<void(std::int32_t seconds)> OnReductionTimerUpdated;
    std::vector<std::int32_t> RecentlyCraftedHeroIDs;
    void SetLegendaryLoot(std::int32_t heroID, std::int32_t slotID, const Json&);
};

}
