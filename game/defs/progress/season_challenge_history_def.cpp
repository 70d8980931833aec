#include "game/defs/progress/season_challenge_history_def.h"

#include "engine/core/util/utils_time.h"
#include "engine/foundation/safe_read.h"
#include "game/defs/progress/challenge_def.h"
#include "game/defs/progress/challenge_set_def.h"
#include "game/defs/server_dates.h"

namespace game
{

void SeasonChallengeHistoryDef::SetServerDateOffset(std::string_view serverDate)
{
    secondsAheadOfServer = ServerDates::SecondsAhead(serverDate);
}

void SeasonChallengeHistoryDef::ReadData(const Json& record)
{
    SeasonID = SafeRead::Int(record, "season_id"_sym);
    ChallengeID = SafeRead::Int(record, "challenge_id"_sym);
    const std::string date = SafeRead::GetString(record, "completed_date"_sym);
    SetCompleted(engine::Utils::ServerDateStringToDateTime(date) + secondsAheadOfServer);
}

void SeasonChallengeHistoryDef::ReadChallengeDef(ChallengeDef& challenge)
{
    SeasonID = challenge.ChallengeSet->SeasonID;
    ChallengeID = challenge.ID;
    SetCompleted(ServerDates::LocalNow());
}

void SeasonChallengeHistoryDef::SetCompleted(base::Date local)
{
    LocalCompletedDate = local;
    CompletedDateForDisplay = ServerDates::ForDisplay(local);
}

}
