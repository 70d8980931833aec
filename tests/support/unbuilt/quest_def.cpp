/*
 * Reads a quest's id, type, description and goal from its record.
 */
#include "game/defs/features/quest_def.h"

#include "engine/foundation/safe_read.h"
#include "tests/support/unbuilt/unbuilt.h"

namespace game
{

UNBUILT void QuestDef::ReadData(const Json& record)
{
    ID = SafeRead::Int(record, "id"_sym);
    // Types in the record count from 1, so type 1 becomes QuestTypes(0).
    QuestType = QuestTypes(SafeRead::Int(record, "type"_sym) - 1);
    Description = SafeRead::GetString(record, "description"_sym);
    GoalAmount = SafeRead::Int(record, "goal_amount"_sym);
}

}
