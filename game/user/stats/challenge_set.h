#pragma once

#include "engine/core/simple_time_remaining.h"
#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

enum class BossFights;

// The account's state of one set, with challenges of its own. Each reading makes them anew: keep their ids.
class ChallengeSet : public base::Object
{
public:
    ChallengeSet(UserData&, ChallengeSetDef&);

    ChallengeSetDef& Def() const { return definition; }
    bool Active() const;
    std::int32_t CurrentDay = 0;
    std::int32_t CurrentWeek = 0;
    engine::SimpleTimeRemaining TimeToNextDaily;
    Dictionary<std::int32_t, Ref<ChallengeDef>> ChallengesByID;
    ChallengeDef* GetChallegeDefByID(std::int32_t id) const { return ChallengesByID.Get(id); }
    std::vector<std::vector<ChallengeDef*>> ChallengesByWeek;
    // Weeks count from 1; empty beyond the last.
    std::span<ChallengeDef* const> GetChallengesByWeek(std::int32_t weekID) const;
    // The milestone quest that follows this one, or none.
    ChallengeDef* GetNextMilestoneChallengeInSameTier(const ChallengeDef*) const;
    Dictionary<Symbol, Ref<BonusChallengeGroup>> BonusChallengeGroupsByName;
    Dictionary<std::int32_t, std::int32_t> BonusChallengeSkips;
    Dictionary<Symbol, Quad>& GetStats() const; // values by user stat, writable
    void UpdateUserStatValue(std::int32_t challengeID, Quad value, bool saveIfCompleted);
    // Each replaces the whole list.
    void UpdateAvailableDailySeasonChallenges(std::span<const std::int32_t> ids);
    void UpdateAvailableSeasonalChallenges(std::span<const std::int32_t> ids);
    void UpdateAvailableMilestonelChallenges(std::span<const std::int32_t> ids);
    void UpdateAvailableBonusSeasonChallenges(std::span<const std::int32_t> ids);
    void PopNotification(std::string_view notification); // patron sets only
    void ForgetProgress(); // until the next reading

    // --- For the challenge handler

    void ReadData(const Json& section);
    void InstanceActivated(QuellaneGameInstance&);
    void InstanceDeactivated(QuellaneGameInstance&);
    void ChangeStat(QuellaneGameInstance* party, Symbol stat, Quad change);
    // These three do nothing unless the set is active and, if it is a patron's, the party plays for him.
    void DoOfflineStatCatchup(QuellaneGameInstance&, std::int32_t firstArea, std::int32_t lastArea);
    void DoOfflineStatCatchupBySeconds(QuellaneGameInstance&, std::int32_t area, std::int32_t seconds, BossFights);
    void UpdateStatValueOnCommit(Symbol userStat, Quad value, UpdateFunction, std::int32_t patronID);

    // --- For the statistics

    void ChallengeCompleted(ChallengeDef&, bool savePostFrame);
    Event<void()> OnChallengeCompleteSaved; // the save after completed challenges has arrived

private:
    bool AppliesTo(std::int32_t patronID) const;
    void ReadChallenge(const ChallengeDef& from);
    void AddToBonusChallengeGroup(ChallengeDef&);
    void UpdateAvailable(
        std::vector<std::int32_t>& available, std::span<const std::int32_t> ids, bool ChallengeDef::* isActive);
    bool IsNotified(std::string_view period, std::int32_t number) const;
    void ShowNewChallengeNotifications();
    void ReportEmergenceChallenge(const ChallengeDef&) const;
    void SaveCompletedChallenges();
    void CompletedChallengesSaved(bool success);

    UserData& user;
    ChallengeSetDef& definition;
    const Ref<ChallengeSetStats> stats;
    std::vector<std::int32_t> randomChallenges; // of a season: the daily quests, by slot; else emergence challenges
    std::vector<std::int32_t> availableSeasonalChallenges;
    std::vector<std::int32_t> availableMilestoneChallenges;
    std::vector<std::int32_t> availableBonusSeasonChallenges;
    bool tellOfNewChallenges = true;
    bool isSaving = false; // after completed challenges
};

}
