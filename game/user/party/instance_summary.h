#pragma once

#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/rules/forward.h"

namespace game
{

// A summary of a party's state, also for parties that aren't loaded.
struct InstanceSummary {
    InstanceSummary() = default;
    explicit InstanceSummary(const Json& details); // the party's entry of "game_instances", or nothing
    explicit InstanceSummary(QuellaneGameInstance&); // one that runs

    bool Loaded = false; // false, and all else empty, where nothing is known
    std::int32_t Area = 0;
    std::int32_t ResetArea = 0; // 0: none
    std::int32_t ResetCountWelcomeBack = 0;
    std::int32_t ResetsSinceLastManual = 0;
    std::int32_t FormationCampaignID = -1; // -1: none
    std::int32_t ActivePatronTier = 0;
    std::int32_t HighestBaseDamageHeroID = 0;
    std::int32_t HighestBaseDamageDealtHeroID = 0;
    Quad Gold;
    AdventureDef* Adventure = nullptr;
    PatronDef* ActivePatron = nullptr;
    Ref<GameRules> Rules; // none without an adventure
    std::string AreaGoalText;
    std::string LastOfflineLog; // compressed
    std::vector<std::int32_t> Formation; // hero id for each slot, -1 for an empty one or an escort

private:
    void SetAreaGoal();
};

}
