#pragma once

#include "engine/core/simple_time_remaining.h"
#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// The challenges of a patron, a stream, a season or an emergence event.
class ChallengeSetDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::string Name;
    std::string Description;
    std::string PointTextOverride;
    Symbol FAQKey;
    std::vector<Ref<ChallengeDef>> Challenges;
    std::vector<Ref<ChallengeWeek>> Weeks;
    ChallengeWeek* GetWeek(std::int32_t n) const; // from 1
    std::int32_t PatronID = 0;
    std::int32_t StreamID = 0;
    std::int32_t SeasonID = 0;
    std::int32_t PointGraphicID = 0;
    std::int32_t MaxSeasonalQuests = 0;
    float SeasonFavorMultiplier = 0;
    float SeasonCurrencyMultiplier = 0;
    float SeasonXPMultiplier = 0;
    bool IsPatronChallengeSet() const { return PatronID > 0; }
    bool IsStreamChallengeSet() const { return StreamID > 0; }
    bool IsSeasonChallengeSet() const { return SeasonID > 0; }
    bool IsEmergenceChallengeSet = false;
    std::int32_t StartSeconds = 0;
    std::int32_t EndSeconds = 0;
    engine::SimpleTimeRemaining TimeUntilStart;
    engine::SimpleTimeRemaining TimeUntilEnds;
    bool Active() const { return !TimeUntilStart.Active() && TimeUntilEnds.Active(); }

    // Reads "start_seconds" and "end_seconds" of a set or week; they may be Unix times.
    static void ReadTimes(const Json& record, std::int32_t& start, std::int32_t& end);
};

}
