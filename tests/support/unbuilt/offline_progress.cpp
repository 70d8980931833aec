/*
 * Lets a catch-up end without adding statistics, reporting the result or firing the seat
 * familiars. The numbers passed in are ignored.
 */
#include "game/user/party/user_instance_data.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/visuals/familiars/familiar_display.h"
#include "game/visuals/familiars/familiar_slot.h"
#include "tests/support/unbuilt/unbuilt.h"

// What the end of a catch-up tells.
namespace game
{

UNBUILT void UserInstanceStatHandler::DoOfflineStatCatchup(std::int32_t, std::int32_t) { }
UNBUILT void UserInstanceStatHandler::DoOfflineStatCatchupBySeconds(std::int32_t, std::int32_t) { }
UNBUILT void UserInstanceData::BackgroundProgressDone(QuellaneGameInstance&, StopReason, double) { }
// The same time for each assignment type.
UNBUILT float FamiliarSlot::DefaultFamiliarClickTime(AssignmentType)
{
    return 10;
}
// The dictionary is left as the caller passed it, so no clicks are added to it.
UNBUILT void FamiliarDisplay::FireAllSeatFamiliars(std::int32_t, Dictionary<std::int32_t, std::int32_t>&) { }

}
