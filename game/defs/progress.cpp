/*
 * Takes a goal's state from a record and keeps the percentage in step with later counts.
 */
#include "game/defs/progress.h"

#include "engine/foundation/safe_read.h"

namespace game
{

Progress::Progress(const Json& data)
    : ID(SafeRead::GetString(data, "id"_sym)),
      Label(SafeRead::GetString(data, "label"_sym)),
      Percent(SafeRead::Float(data, "percent"_sym)),
      Goal(SafeRead::Int(data, "goal"_sym)),
      count(SafeRead::Int(data, "count"_sym))
{
}

void Progress::SetCount(std::int32_t to)
{
    count = to;
    // 3 of 4 gives 0.75, and 6 of 4 gives 1.5, uncapped. A goal of 0 or less counts as reached,
    // which avoids dividing by zero.
    Percent = Goal > 0 ? float(count) / float(Goal) : 1;
}

}
