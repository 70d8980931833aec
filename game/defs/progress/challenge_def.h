/*
 * Holds a quest's definition and the progress made on it in one object, and shows both through the
 * TrackedGoal interface, so a tracker can work with goals without knowing about quests. Progress
 * and goal are private numbers, while Complete is a separate public flag; UserPoints and
 * IsComplete look at the flag, not at the numbers. The set and week are given to the constructor,
 * before ReadData fills in the rest.
 */
#pragma once

#include "engine/core/simple_time_remaining.h"
#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/defs/progress/tracked_goal.h"
#include "game/names.h"

namespace game
{

// None comes first, so that the value-initialised type of a new ChallengeDef is None. Putting
// another kind in front would change what an unread quest claims to be.
enum class SeasonChallengeType { None, Milestone, Weekly, Daily, Bonus };

// Which seasonal quest it is, by the digits of its id.
struct SeasonChallengeIdData {
    std::int32_t QuestType = 0;
    std::int32_t GroupID = 0;
    std::int32_t GroupIndex = 0;
    std::int32_t DailyIndex = 0;
};

// A quest of a season, a patron or an event. The challenge handler's copies carry the progress.
class ChallengeDef : public engine::DataDef, public TrackedGoal
{
public:
    // The week is null when the set's GetWeek doesn't know the quest's week number, such as 0, so
    // code that uses Week has to test it.
    ChallengeDef(ChallengeSetDef* set, ChallengeWeek* week); // set and week may be none

    void ReadData(const Json& record) override;
    // A plain pointer, unlike Week: the set lists its quests by Ref, so a Ref back would close a
    // ring.
    ChallengeSetDef* ChallengeSet;
    Ref<ChallengeWeek> Week; // reading the set again replaces its weeks
    std::int32_t Points = 0;
    std::int32_t Difficulty = 1;
    Symbol UserStat;
    Symbol RefStatBase; // of RefStat, and what follows its first comma
    std::string RefStatParams;
    Symbol LinkedStat;
    std::string RefStat;
    bool IsBuffable = true;
    std::int32_t PatronID() const;
    SeasonChallengeType GetSeasonChallengeType() const override { return type; }
    const SeasonChallengeIdData& IdData() const { return idData; }
    BonusSeasonChallengeData* BonusData() const { return bonusData; } // none but for bonus quests
    Quad UserStatValue() const { return progress; }
    void SetUserStatValue(Quad); // up to the goal; sets Complete
    bool Complete = false;
    // Starts at -1, so 0 must not be taken to mean that no slot was given.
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
    // All or nothing: a quest worth 50 points gives 0 until Complete is set, however close the
    // progress is to the goal.
    std::int32_t UserPoints() const { return Complete ? Points : 0; }
    std::string StatKey() const;
    std::string GetDisplayDescription(bool boldGoalAmount) const;
    Ref<ChallengeDef> Copy() const; // without progress

    std::string Key() const override;
    Quad Value() const override { return progress; }
    Quad Goal() const override { return goal; }
    bool IsComplete() const override { return Complete; }
    engine::GraphicDef* GetQuestLogGraphic() const override;
    std::string GetQuestLogDescription(bool boldGoalAmount) const override;
    std::string QuestLogTrackText() const override;
    std::string QuestLogUntrackText() const override;
    TrackedGoalKind Kind() const override { return TrackedGoalKind::Challenge; }

private:
    void ReadStat(const Json& record);
    void ReadSeasonsData(const Json& record);
    std::int32_t SourceGraphicID() const;
    std::string ListStrongestHeroes() const;
    std::string BonusPrefix() const;

    Json data;
    std::string description;
    Quad goal;
    Quad progress;
    SeasonChallengeType type{};
    SeasonChallengeIdData idData;
    Ref<BonusSeasonChallengeData> bonusData;
};

// Derives from base::Object so that a quest can hold it by Ref.
class BonusSeasonChallengeData : public base::Object
{
public:
    void ReadData(const Json& record);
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
