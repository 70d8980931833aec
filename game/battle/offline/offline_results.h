/*
 * Holds the results of a catch-up as plain public values, which the constructor reads from JSON.
 * Areas start at 1 and counts at 0.
 */
#pragma once

#include "game/names.h"

namespace game
{

class OfflineResults : public base::Object
{
public:
    explicit OfflineResults(const Json& results);
    std::int32_t FirstOfflineProgressId = 0;
    std::int32_t FirstOfflineEventTokensId = 0;
    std::int32_t OfflineProgressId = 0;
    std::int32_t OfflineEventTokensId = 0;
    std::int32_t StartArea = 1;
    std::int32_t EndArea = 1;
    std::int32_t TikkorResetArea = 1;
    std::int32_t Resets = 0;
    std::int32_t AreasCompleted = 0;
    std::int32_t IdledSeconds = 0;
    std::int64_t OfflineTime = 0; // seconds
    Quad Gold;
    Quad GoldStart;
    Quad GoldEnd;
    Quad GoldAtReset;
    Dictionary<std::int32_t, std::int32_t> EventTokens; // by event
    // This and the two below stay JSON, so whoever uses them has to interpret their content.
    Json::List BossLoot;
    Json ResetRewards;
    Json ResetCosts;
    std::string LastStopReason;
};

}
