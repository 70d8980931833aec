#pragma once

#include "engine/core/simple_time_remaining.h"
#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/defs/progress/tracked_goal.h"
#include "game/names.h"

namespace game
{

// game/defs/progress/season_challenge_type.h.
enum class SeasonChallengeType { None, Milestone, Weekly, Daily, Bonus };

// The challenge handler's copies carry the progress.
class ChallengeDef : public engine::DataDef, public TrackedGoal
{
public:
    void ReadData(const Json& record) override;
    ChallengeDef(ChallengeSetDef*, ChallengeWeek*); // both may be none
    ChallengeSetDef* ChallengeSet = nullptr;
    ChallengeWeek* Week = nullptr;
    std::int32_t Points = 0;
    std::int32_t Difficulty = 0;
    Symbol UserStat;
    Symbol RefStatBase;
    Symbol LinkedStat;
    std::string RefStat;
    Quad Goal() const override;
    bool IsBuffable = true;
    std::int32_t PatronID() const;
    SeasonChallengeType GetSeasonChallengeType() const override;
    const SeasonChallengeIdData& IdData() const;
    BonusSeasonChallengeData* BonusData() const; // none but for bonus quests
    Quad UserStatValue() const;
    void SetUserStatValue(Quad); // sets Complete
    bool Complete = false;
    std::int32_t SeasonDailySlotID = -1;
    bool IsActiveSeasonDailyChallenge = false;
    bool IsActiveSeasonalChallenge = false;
    bool IsActiveMilestoneChallenge = false;
    bool IsActiveBonusChallenge = false;
    bool IsEmergenceChallenge = false;
    bool IsActiveEmergenceChallenge = false;
    bool IsActive() const;
    bool Past() const;
    bool Future() const;
    float PercentComplete() const;
    std::int32_t UserPoints() const;
    std::string StatKey() const;
    std::string GetDisplayDescription(bool boldGoalAmount) const;
    Ref<ChallengeDef> Copy() const; // fresh
};

struct SeasonChallengeIdData {
    std::int32_t QuestType = 0;
    std::int32_t GroupID = 0;
    std::int32_t GroupIndex = 0;
    std::int32_t DailyIndex = 0;
};

class BonusSeasonChallengeData : public base::Object
{
public:
    std::string GroupName;
    std::int32_t GroupGraphicID = 0;
    base::Color Color;
    engine::SimpleTimeRemaining TimeToStart;
    engine::SimpleTimeRemaining TimeToEnd;
    std::int32_t SetID = 0;
    std::int32_t SetCount = 0;
    std::int32_t SetOrder = 0;
};

}
