#include "game/hud/notices/debug_dps_display.h"
#include "game/tutorial/tutorial_blocker.h"
#include "game/tutorial/tutorial_events.h"
#include "tests/support/unbuilt/unbuilt.h"

namespace game
{

UNBUILT void TutorialEvents::FireAreaActivated(AreaLevel&) { }
UNBUILT void TutorialEvents::FireAreaOpeningCinematicPlayed() { }
UNBUILT void TutorialEvents::AddTutorialFlag(Symbol) { }
UNBUILT void TutorialEvents::RemoveTutorialFlag(Symbol) { }
UNBUILT void TutorialEvents::ResetTutorialFlagTime(Symbol) { }
UNBUILT TutorialBlocker::TutorialBlocker(OstvarsGameController&) { }
UNBUILT DebugDPSDisplay::DebugDPSDisplay(OstvarsGameController*) { }

}
