/*
 * Reports the objective as not completed and keeps adventure data in memory.
 */
#include "game/user/party/user_instance_objective_handler.h"

#include "tests/support/unbuilt/unbuilt.h"

namespace game
{

UNBUILT Json& UserInstanceObjectiveHandler::AdventureSpecificData()
{
    // Shared by all handlers: what one writes, another reads.
    static Json data;
    return data;
}

UNBUILT bool UserInstanceObjectiveHandler::ObjectiveCompletedLocal() const
{
    return false;
}

}
