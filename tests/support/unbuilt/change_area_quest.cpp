/*
 * Accepts the records for an area quest change and for global effects, reading neither.
 */
#include "game/rules/byarea/change_area_quest.h"

#include "game/rules/byarea/global_effects_info.h"
#include "tests/support/unbuilt/unbuilt.h"

namespace game
{

UNBUILT ChangeAreaQuest::ChangeAreaQuest(const Json&) { }
UNBUILT GlobalEffectsInfo::GlobalEffectsInfo(const Json&) { }

}
