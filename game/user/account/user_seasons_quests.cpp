/*
 * Keeps the season's quests current and answers questions about them. While a season is active,
 * one timer looks for expired quests at intervals; once it finds some, the same timer waits a
 * random time and then has the challenge handler refresh its data, after which the checks resume.
 * The flag questsWillReload tells which of the two the timer is doing, and the countdown getters
 * rely on it. The rest replaces daily quests through the server, records completed season
 * challenges and computes quest rewards.
 */
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/defs/progress/bonus_challenge_group.h"
#include "game/defs/progress/challenge_def.h"
#include "game/defs/progress/challenge_set_def.h"
#include "game/defs/progress/challenge_week.h"
#include "game/defs/progress/season_challenge_history_def.h"
#include "game/defs/progress/season_def.h"
#include "game/defs/server_dates.h"
#include "game/server/server_requests.h"
#include "game/user/account/user_challenge_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_season_data.h"
#include "game/user/account/user_seasons_handler.h"
#include "game/user/stats/challenge_set.h"

namespace game
{

namespace
{

// With the random delay below, about 300 + 600 = 900 seconds can pass between the end of a quest
// and the request for new ones.
constexpr float secondsBetweenChecks = 300;
constexpr float longestDelay = 600; // so that not all players ask at once

constexpr double longAgo = 70 * 24 * 60 * 60; // seconds since the last quest for who has done none

}

ChallengeSet* UserSeasonsHandler::GetChallengeSetForSeason(std::int32_t seasonID) const
{
    const UserSeasonData* const season = GetUserSeasonData(seasonID);
    return season ? ParentUser().ChallengeHandler().GetChallengeSetByID(season->GetSeasonDef().ChallengeSetID)
                  : nullptr;
}

// --- New quests of a day or week

void UserSeasonsHandler::StartQuestCheck()
{
    // Ends both a running check loop and a pending reload, so the flag has to be cleared with it.
    // Without an active season the timer stays stopped.
    questTimer.Stop();
    questsWillReload = false;
    if (IsSeasonActive())
        questTimer.Start(secondsBetweenChecks, Bind<&UserSeasonsHandler::CheckQuests>(this), engine::Repeat::Loop,
            engine::FrameTime::Real);
}

void UserSeasonsHandler::CheckQuests()
{
    const ChallengeSet* const set = GetChallengeSetForActiveSeason();
    if (!set)
        return;
    // A countdown of 0 means that the next week has begun, as questsWillReload is still false
    // during the checks. The -1 for "no more weeks" must not count as over, or the quests would be
    // reloaded again and again after the last week.
    bool isOver = !set->TimeToNextDaily.Active() || GetTimeToNextChallengeWeek(ActiveSeasonID) == 0;
    for (const auto& [name, group] : set->BonusChallengeGroupsByName)
        isOver = isOver || (group->IsActive() && group->TimeToEndSeconds() == 0);
    if (!isOver)
        return;
    // From here on the countdown getters return the time left of this timer, which runs once in
    // place of the check loop.
    questsWillReload = true;
    questTimer.Start(engine::Utils::RandomFloatInRange(0, longestDelay), Bind<&UserSeasonsHandler::ReloadQuests>(this),
        engine::Repeat::Once, engine::FrameTime::Real);
}

// Checks again later, in case the server doesn't answer.
void UserSeasonsHandler::ReloadQuests()
{
    // Comes first because it clears questsWillReload; the countdowns then give 0 until new data
    // arrives.
    StartQuestCheck();
    ParentUser().ChallengeHandler().RefreshData();
}

std::int32_t UserSeasonsHandler::TimeUntilQuestsReload() const
{
    // The timer's time left concerns a reload only while the flag is set; otherwise it belongs to
    // the check loop. Fractions of a second are cut off.
    return questsWillReload ? static_cast<std::int32_t>(questTimer.TimeLeft()) : 0;
}

std::int32_t UserSeasonsHandler::GetTimeToDailyRefresh(std::int32_t seasonID) const
{
    const ChallengeSet* const set = GetChallengeSetForSeason(seasonID);
    if (!set)
        return 0;
    // Once the daily time has run out, the wait for the reload is shown instead, or 0 when none is
    // planned yet.
    return set->TimeToNextDaily.Active() ? set->TimeToNextDaily.TimeRemaining() : TimeUntilQuestsReload();
}

std::int32_t UserSeasonsHandler::GetTimeToNextChallengeWeek(std::int32_t seasonID) const
{
    const ChallengeSet* const set = GetChallengeSetForSeason(seasonID);
    // CurrentWeek counts from 1 while Weeks is indexed from 0, so it is also the index of the
    // following week: with CurrentWeek 3, Weeks[3] is the fourth. In the last week the index
    // equals the size, hence -1.
    if (!set || set->CurrentWeek < 0 || static_cast<std::size_t>(set->CurrentWeek) >= set->Def().Weeks.size())
        return -1;
    const ChallengeWeek& next = *set->Def().Weeks[static_cast<std::size_t>(set->CurrentWeek)];
    return next.Future() ? next.TimeUntilStart.TimeRemaining() : TimeUntilQuestsReload();
}

// --- Quests of the player

void UserSeasonsHandler::ReplaceDaily(std::int32_t slotID)
{
    ServerRequests::Instance().ReplaceSeasonDaily(slotID, Bind(this, [this](const Json& answer) {
        if (SafeRead::Bool(answer, "okay"_sym) && SafeRead::Bool(answer, "success"_sym)) {
            ChallengeSet* const set = GetChallengeSetForActiveSeason();
            // Looked up when the answer arrives, since the active season may have changed after
            // the request. The event fires after both lists are stored, so listeners find them
            // consistent.
            if (UserSeasonData* const season = GetUserDataForActiveSeason(); set && season) {
                set->UpdateAvailableDailySeasonChallenges(SafeRead::ListInt(answer, "random_challenges"_sym));
                season->DailyQuestsReplaced = SafeRead::ListBool(answer, "daily_quests_replaced"_sym);
                ParentUser().EventDispatcher().FireAvailableSeasonChallengesUpdated();
            }
        }
    }));
}

void UserSeasonsHandler::ChallengeCompleted(ChallengeDef& challenge)
{
    const ChallengeSetDef* const set = challenge.ChallengeSet;
    // The record goes to the season that owns the set, which need not be the active one.
    // Challenges of other sets are ignored.
    if (UserSeasonData* const season = set && set->IsSeasonChallengeSet() ? GetUserSeasonData(set->SeasonID) : nullptr)
        season->AddChallengeHistoryRecord(challenge);
}

double UserSeasonsHandler::GetSecondsSinceChallengeCompleted() const
{
    const UserSeasonData* const season = GetUserDataForActiveSeason();
    // Takes the front of the history as the latest record.
    if (!season || season->ChallengeHistory.empty())
        return longAgo;
    return static_cast<double>(
        ServerDates::LocalNow().ToSeconds() - season->ChallengeHistory.front()->LocalCompletedDate.ToSeconds());
}

std::optional<std::pair<std::int32_t, std::int32_t>> UserSeasonsHandler::GetQuestRewardsForSeasonQuests(
    std::int32_t seasonID, SeasonChallengeType type) const
{
    const ChallengeSet* const set = GetChallengeSetForSeason(seasonID);
    if (!set)
        return {};
    // The first challenge of the type stands for all of them, so the result holds only if they
    // share the same points.
    for (const auto& [id, challenge] : set->ChallengesByID)
        if (challenge->GetSeasonChallengeType() == type) {
            // With 5 points, a factor of 0.5 gives 2.5 and so 2, while 1.5 gives 7.5 and so 8.
            const auto times = [&challenge](float factor) { // halves to even
                return static_cast<std::int32_t>(std::nearbyint(factor * static_cast<float>(challenge->Points)));
            };
            return std::pair(times(set->Def().SeasonFavorMultiplier), times(set->Def().SeasonXPMultiplier));
        }
    return {};
}

}
