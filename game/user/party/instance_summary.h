#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/rules/forward.h"

namespace game
{

// A value: how a party stands, also one that isn't loaded.
struct InstanceSummary {
    bool Loaded = false; // false, and all else empty, where nothing is known
    std::int32_t Area = 0;
    std::int32_t ResetArea = 0; // 0: none
    std::int32_t ResetCountWelcomeBack = 0;
    std::int32_t ResetsSinceLastManual = 0;
    std::int32_t FormationCampaignID = 0; // -1: none
    std::int32_t ActivePatronTier = 0;
    std::int32_t HighestBaseDamageHeroID = 0;
    std::int32_t HighestBaseDamageDealtHeroID = 0;
    Quad Gold;
    AdventureDef* Adventure = nullptr;
    PatronDef* ActivePatron = nullptr;
    Ref<GameRules> Rules;
    std::string AreaGoalText;
    std::string LastOfflineLog;
    std::vector<std::int32_t> Formation; // hero id for each slot, -1 for an empty one or an escort
};

}
