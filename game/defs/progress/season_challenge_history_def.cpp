/*
 * Records which challenge of which season was completed and when, either from a server record or
 * from a challenge finished just now. Both ways end in SetCompleted, so that the date and its
 * display text stay in step.
 */
#include "game/defs/progress/season_challenge_history_def.h"

#include "engine/foundation/safe_read.h"
#include "game/defs/progress/challenge_def.h"
#include "game/defs/progress/challenge_set_def.h"
#include "game/defs/server_dates.h"

namespace game
{

void SeasonChallengeHistoryDef::SetServerDateOffset(std::string_view serverDate)
{
    ServerDates::SetServerNow(serverDate);
}

void SeasonChallengeHistoryDef::ReadData(const Json& record)
{
    SeasonID = SafeRead::Int(record, "season_id"_sym);
    ChallengeID = SafeRead::Int(record, "challenge_id"_sym);
    SetCompleted(ServerDates::ToLocal(SafeRead::GetString(record, "completed_date"_sym)));
}

void SeasonChallengeHistoryDef::ReadChallengeDef(ChallengeDef& challenge)
{
    // The challenge must already be linked to its set, as the pointer is followed unchecked.
    SeasonID = challenge.ChallengeSet->SeasonID;
    ChallengeID = challenge.ID;
    // This is local time already, so it skips the conversion that a server date needs.
    SetCompleted(ServerDates::LocalNow());
}

void SeasonChallengeHistoryDef::SetCompleted(base::Date local)
{
    LocalCompletedDate = local;
    CompletedDateForDisplay = ServerDates::ForDisplay(local);
}

}
