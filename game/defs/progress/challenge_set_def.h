#pragma once

#include "engine/core/simple_time_remaining.h"
#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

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
    float SeasonFavorMultiplier = 0;
    float SeasonXPMultiplier = 0;
    bool IsPatronChallengeSet() const;
    bool IsStreamChallengeSet() const;
    bool IsSeasonChallengeSet() const;
    bool IsEmergenceChallengeSet = false;
    std::int32_t StartSeconds = 0;
    std::int32_t EndSeconds = 0;
    engine::SimpleTimeRemaining TimeUntilStart;
    engine::SimpleTimeRemaining TimeUntilEnds;
    bool Active() const;
};

}
