#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/party/user_instance_data_handler.h"

namespace game
{

class UserInstanceObjectiveHandler : public UserInstanceDataHandler
{
public:
    using UserInstanceDataHandler::UserInstanceDataHandler;

    AdventureDef* CurrentAdventure() const;
    ResetCurrencyDef* ResetCurrency() const; // of its campaign
    bool ObjectiveCompletedLocal() const;
    void SetObjectiveCompletedLocal(bool to);
    // Checks, asks, calls the server. Stopped before sending: no callback.
    void StartAdventure(AdventureDef&, Callback<void(bool started)> done);
    void SelectAdventure(AdventureDef&, Callback<void(bool started)> done, std::int32_t patronOverride = 0,
        std::int32_t patronTierOverride = 0);
    void SelectAdventureTimeGate(AdventureDef&, Callback<void(bool started)> done, std::int32_t timeGateObjective);
    // Failed: no campaigns, no reset.
    void GetCampaignDetails(
        Callback<void(const std::vector<Ref<CampaignDef>>& campaigns, ResetDetailsData* reset)> done,
        std::int32_t campaignID = -1, bool ignorePatronData = false, bool ignoreTikkorData = false);
    // The last such answer, with the user's progress.
    const std::vector<Ref<CampaignDef>>& LoadedCampaignDefs() const;
    // Saved with the party, empty for a new adventure; mark the party dirty after a change.
    Json& AdventureSpecificData();
    std::int32_t GetAdventureSpecificIntData(Symbol key, std::int32_t fallback) const;
    void SetAdventureSpecificIntData(Symbol key, std::int32_t value);
    void AddOrIncrementAdventureSpecificDataField(std::string_view field, double by);
    Quad ResetCurrencyEarnedThisReset() const;
    Quad ResetCurrencyEarnedThisReset(Quad gold);
    void ReapplyEffects(); // after blessings changed
    std::vector<std::int32_t>& ForceAllowHeroFormation(); // hero id for each slot, -1
    const std::vector<std::int32_t>& InnerCircleHeroIds() const;
    bool HasInnerCircleHeroes() const;
    void SetInnerCircleHeroIds(std::span<const std::int32_t>);
};

}
