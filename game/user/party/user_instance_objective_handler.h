#pragma once

#include "base/subscriptions.h"
#include "engine/core/simple_timer.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/user/party/user_instance_data_handler.h"

namespace game
{

// The adventure that a party plays: how it begins, whether its objective is met, and what it earns.
//
// Its sources are split: user_instance_objective_handler.cpp (the adventure and its data) and _start (what is asked and
// checked before an adventure begins, and the map's campaigns).
class UserInstanceObjectiveHandler : public UserInstanceDataHandler
{
public:
    using UserInstanceDataHandler::UserInstanceDataHandler;

    void ReadData(const Json& details) override;
    void InitActive() override;
    void ResetActive() override;
    void AddSaveData(Json& save, bool includeAll) override;
    void SaveFinished(const Json& answer) override;

    AdventureDef* CurrentAdventure() const { return currentAdventure; } // or none
    ResetCurrencyDef* ResetCurrency() const; // of its campaign, or none
    bool ObjectiveCompletedLocal() const { return objectiveCompletedLocal; }
    void SetObjectiveCompletedLocal(bool to) { objectiveCompletedLocal = to; }
    void EndAdventure() { currentAdventure = nullptr; } // after its reset

    // --- Another adventure

    // Checks, asks the player, and calls the server. `done` isn't called if it stops before that.
    void StartAdventure(AdventureDef&, Callback<void(bool started)> done);
    void SelectAdventure(AdventureDef&, Callback<void(bool started)> done, std::int32_t patronOverride = 0,
        std::int32_t patronTierOverride = 0);
    // Afterwards the party has this patron, or none with 0. Left out, it has the one that it had before the gate.
    void SelectAdventureTimeGate(AdventureDef&, Callback<void(bool started)> done, std::int32_t timeGateObjective,
        std::optional<std::int32_t> patronAfterwards = {});
    // After a failure there are no campaigns and no reset.
    using CampaignsCallback = Callback<void(const std::vector<Ref<CampaignDef>>& campaigns, ResetDetailsData* reset)>;
    void GetCampaignDetails(CampaignsCallback done, std::int32_t campaignID = -1, bool ignorePatronData = false,
        bool ignoreTikkorData = false, bool byPlayer = true);
    // The last such answer, with the user's progress. AdventureDef::GetRequirements reads it.
    const std::vector<Ref<CampaignDef>>& LoadedCampaignDefs() const { return loadedCampaigns; }
    void KeepLoadedCampaign(CampaignDef&); // of a dialog that has asked the server by itself

    // --- What others keep with the adventure

    // Saved with the party, empty for a new adventure; mark the party dirty after a change.
    Json& AdventureSpecificData() { return adventureSpecificData; }
    std::int32_t GetAdventureSpecificIntData(Symbol key, std::int32_t fallback) const;
    void SetAdventureSpecificIntData(Symbol key, std::int32_t value);
    void AddOrIncrementAdventureSpecificDataField(std::string_view field, double by);
    std::vector<std::int32_t>& ForceAllowHeroFormation(); // hero id for each slot, -1
    const std::vector<std::int32_t>& InnerCircleHeroIds() const { return innerCircleHeroIDs; }
    bool HasInnerCircleHeroes() const;
    void SetInnerCircleHeroIds(std::span<const std::int32_t>);

    // --- Its reset currency

    Quad ResetCurrencyEarnedThisReset() const; // with what the adventure adds
    Quad ResetCurrencyEarnedThisReset(Quad gold) const;
    void ReapplyEffects(); // after blessings changed

private:
    // The first unit is earned at FirstCurrency gold. As gold grows by the one rate, the currency grows by the other.
    struct Rates {
        double Gold = 2;
        double Currency = 1.25;
        double FirstCurrency = 163840;
    };

    void ReadAdventureData(const Json&);
    void ApplyEffects();
    void UnapplyEffects();
    Ref<Effect> Apply(std::string_view effect, Symbol source);
    void CheckObjective();
    void StatChanged(Symbol name);
    bool TakeFormationOfCore();

    // _start
    void CheckHeroes(AdventureDef&, Callback<void(bool)> done, PatronDef*, std::int32_t tier,
        Callback<void(Callback<void(const Json&)> answered)> ask);
    void PrepareScenery(std::int32_t adventureID) const;
    std::vector<Hero*> FindHeroesElsewhere(AdventureDef&, PatronDef*, std::int32_t tier) const;
    void RecallHeroes(AdventureDef&, std::vector<Hero*> heroes, Callback<void()> start);
    void EndUnknownAdventure(Callback<void()> ended, Callback<void(const Json&)> failed);
    void StartAnswered(const Json& answer, const Callback<void(bool)>& done);
    void ReadCampaigns(const Json& answer, bool ignorePatronData, bool ignoreTikkorData);

    AdventureDef* currentAdventure = nullptr;
    bool isOnUnknownAdventure = false; // it has no definition, or no areas
    bool objectiveCompletedLocal = false; // by the client's own judgement
    bool objectiveCompleted = false; // as the server said
    bool starting = false; // the server was asked for an adventure
    Rates rates;
    Json adventureSpecificData;
    std::vector<std::int32_t> forceAllowFormation;
    std::vector<std::int32_t> innerCircleHeroIDs;
    std::vector<Ref<CampaignDef>> loadedCampaigns;
    Ref<Effect> damageEffect; // of the rules
    std::vector<Ref<Effect>> resetCurrencyEffects;
    base::Subscriptions listen;
    engine::SimpleTimer objectiveTimer; // of objectives with a time limit
};

}
