#pragma once

#include "engine/core/simple_timer.h"
#include "engine/network/moment.h"
#include "engine/network/server_requests_base.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"

namespace game
{

// Legendary equipment: the points that forging costs, and the legendary state of each slot of the heroes.
class UserLegendaryHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    static std::string PointsName(); // "Scales of Zhavarr"
    static constexpr std::int32_t PointsGraphicID = 11040;
    static constexpr std::int32_t PointsMaxDecimals = 0;
    static constexpr std::int32_t MaxNumberOfLegendaryEffectOnHeroLoot = 3;
    Quad Points() const;
    void SetPoints(Quad to); // tells

    // The cost of reforging. A hero may have a cost of his own.
    Quad Cost;
    Quad NextCost; // after the next reforging
    Quad GetCostByHeroID(std::int32_t heroID) const;
    bool HasCachedValueForHeroCost(std::int32_t heroID) const { return costByHero.Contains(heroID); }
    bool CanReforge() const { return Points() >= Cost; }
    bool CanReforgeByHeroID(std::int32_t heroID) const { return Points() >= GetCostByHeroID(heroID); }
    std::vector<LegendaryEffectDef*> GetHeroPossibleEffects(std::int32_t heroID) const;
    float TimeToReduction() const; // of the cost; seconds, 0 when no timer runs
    Event<void(std::int32_t seconds)> OnReductionTimerUpdated;
    Event<void()> OnCostReduced; // the time is over and the new cost is there: for the open forge

    // `done` is called only after a success.
    void CraftLegendaryEquipment(LootDef&, Callback<void()> done);
    void UpgradeLegendaryEquipment(LootDef&, Callback<void()> done);
    void ChangeLegendaryEquipment(LootDef&, Callback<void()> done);
    void RefreshData();
    std::vector<std::int32_t> RecentlyCraftedHeroIDs;
    void SetLegendaryLoot(std::int32_t heroID, std::int32_t slotID, const Json&);

    void ReadData(const Json& details) override;

private:
    void ReadDetails(const Json&);
    void ReadReductionTime(const Json&);
    void TimerUpdated(std::int32_t seconds);
    void CostReduced();
    bool Answered(const Json& answer); // whether the server accepted
    engine::RequestResponse WhenForged(LootDef&, Callback<void()> done);

    Dictionary<std::int32_t, std::int32_t> costByHero;
    engine::SimpleTimer reductionTimer;
    bool reductionIsDue = false; // its time is over, the new cost isn't known yet
    engine::SimpleTimer nextTry; // to learn it
    Dictionary<std::int32_t, Dictionary<std::int32_t, Ref<LegendaryLootDef>>> items; // by hero and slot
    bool refreshing = false;
    bool wantedAgain = false; // while it is refreshing
    engine::Moment lastChange; // of items, also those that were read again
};

}
