/*
 * Builds a BlockedSlotInfo from a record without reading it.
 */
#include "game/rules/byarea/hero_changes_by_area.h"
#include "tests/support/unbuilt/unbuilt.h"

namespace game
{

UNBUILT BlockedSlotInfo::BlockedSlotInfo(const Json&) { }

}
