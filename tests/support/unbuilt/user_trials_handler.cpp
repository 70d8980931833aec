/*
 * Looks up trials roles, difficulties and buffs by id in the game data set. No user data is read,
 * so the answer depends on the id alone.
 */
#include "game/user/features/user_trials_handler.h"

#include "game/defs/ostvars_game_data_set.h"
#include "tests/support/unbuilt/unbuilt.h"

namespace game
{

UNBUILT void UserTrialsHandler::ReadData(const Json&) { }

UNBUILT TrialsRoleDef* UserTrialsHandler::GetRoleDefByID(std::int32_t id) const
{
    return OstvarsGameDataSet::Instance().GetTrialsRoleDefByID(id);
}

UNBUILT TrialsDifficultyDef* UserTrialsHandler::GetDifficultyByID(std::int32_t id) const
{
    return OstvarsGameDataSet::Instance().GetTrialsDifficultyDefByID(id);
}

// Returns the data set's own definition, so changing it affects its other users.
UNBUILT BuffDef* UserTrialsHandler::GetUserBuffByID(std::int32_t id) const
{
    return OstvarsGameDataSet::Instance().GetBuffDefByID(id);
}

}
