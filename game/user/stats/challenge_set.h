#pragma once

#include "engine/core/simple_time_remaining.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// The account's state of one set, with challenges of its own.
class ChallengeSet : public base::Object
{
public:
    ChallengeSetDef& Def() const;
    bool Active() const;
    std::int32_t CurrentDay = 0;
    std::int32_t CurrentWeek = 0;
    engine::SimpleTimeRemaining TimeToNextDaily;
    Dictionary<std::int32_t, Ref<ChallengeDef>> ChallengesByID;
    ChallengeDef* GetChallegeDefByID(std::int32_t id) const;
    std::vector<std::vector<ChallengeDef*>> ChallengesByWeek;
    // Weeks count from 1; empty beyond the last.
    std::span<ChallengeDef* const> GetChallengesByWeek(std::int32_t weekID) const;
    Dictionary<Symbol, Ref<BonusChallengeGroup>> BonusChallengeGroupsByName;
    Dictionary<std::int32_t, std::int32_t> BonusChallengeSkips;
    Dictionary<Symbol, Quad>& GetStats(); // values by user stat, writable
    void ChallengeCompleted(ChallengeDef&, bool savePostFrame);
    Event<void()> OnChallengeCompleteSaved;
    void UpdateUserStatValue(std::int32_t challengeID, Quad value, bool saveIfCompleted);
    void UpdateAvailableDailySeasonChallenges(std::span<const std::int32_t> ids);
    void UpdateAvailableSeasonalChallenges(std::span<const std::int32_t> ids);
    void UpdateAvailableMilestonelChallenges(std::span<const std::int32_t> ids);
    void UpdateAvailableBonusSeasonChallenges(std::span<const std::int32_t> ids); // the whole new list
    void PopNotification(std::string_view notification); // patron sets only
};

}
