/*
 * Reads a week's id and times, the times through ChallengeSetDef::ReadTimes, so that weeks and
 * sets follow one rule.
 */
#include "game/defs/progress/challenge_week.h"

#include "engine/foundation/safe_read.h"
#include "game/defs/progress/challenge_set_def.h"

namespace game
{

void ChallengeWeek::ReadData(const Json& record)
{
    ID = SafeRead::Int(record, "week_id"_sym);
    ChallengeSetDef::ReadTimes(record, StartSeconds, EndSeconds);
    TimeUntilStart.Init(StartSeconds);
    TimeUntilEnds.Init(EndSeconds);
}

}
