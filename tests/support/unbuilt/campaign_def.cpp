/*
 * Leaves campaign and background definitions unfilled, as both ReadData bodies ignore their
 * record.
 */
#include "game/defs/campaigns/campaign_def.h"

#include "game/defs/battle/background_def.h"
#include "tests/support/unbuilt/unbuilt.h"

namespace game
{

UNBUILT void CampaignDef::ReadData(const Json&) { }
UNBUILT void BackgroundDef::ReadData(const Json&) { }

}
