/*
 * Reports that a party has no core data and no saved formation, and that no reset is forced.
 */
#include "game/user/features/user_tikkor_handler.h"
#include "game/user/features/user_time_gate_handler.h"
#include "game/user/party/user_instance_data.h"
#include "tests/support/unbuilt/unbuilt.h"

namespace game
{

UNBUILT TikkorCoreData* UserTikkorHandler::GetTikkorCoreDataByInstance(std::int32_t) const
{
    return nullptr;
}
// Null whichever core or party is asked for, so callers must go on without a saved formation.
UNBUILT FormationSaveV2Def* UserTikkorHandler::GetFormationSaveFromCoreSave(std::int32_t, QuellaneGameInstance&) const
{
    return nullptr;
}
UNBUILT bool UserTimeGateHandler::ForceResetRequired(QuellaneGameInstance*)
{
    return false;
}
UNBUILT void UserInstanceData::DropLastBGProgress() { }

}
