#include "game/defs/progress/season_challenge_history_def.h"

#include "engine/core/util/utils_time.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game_settings.h"
#include "game/defs/progress/challenge_def.h"
#include "game/defs/progress/challenge_set_def.h"

namespace game
{

namespace
{

base::Date LocalNow()
{
    return engine::Utils::GetDateTimeFromEpochTime(engine::Utils::NowTimeUnix());
}

}

void SeasonChallengeHistoryDef::SetServerDateOffset(std::string_view serverDate)
{
    secondsAheadOfServer = LocalNow().ToSeconds() - engine::Utils::ServerDateStringToDateTime(serverDate).ToSeconds();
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
    SetCompleted(LocalNow());
}

void SeasonChallengeHistoryDef::SetCompleted(base::Date local)
{
    const bool english = GameSettings::Instance().Language() == GameLanguage::English;
    LocalCompletedDate = local;
    CompletedDateForDisplay = local.Format(english ? "MMM d, yyyy h:mm tt" : "yyyy-MM-dd HH:mm");
}

}
