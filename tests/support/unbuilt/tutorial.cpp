#include "game/hud/notices/debug_dps_display.h"
#include "game/tutorial/tutorial_blocker.h"
#include "tests/support/unbuilt/unbuilt.h"

namespace game
{

UNBUILT TutorialBlocker::TutorialBlocker(OstvarsGameController&) { }
UNBUILT DebugDPSDisplay::DebugDPSDisplay(OstvarsGameController*) { }

}
