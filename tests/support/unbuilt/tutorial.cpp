/*
 * Lets a tutorial blocker be constructed without using the controller.
 */
#include "game/tutorial/tutorial_blocker.h"
#include "tests/support/unbuilt/unbuilt.h"

namespace game
{

UNBUILT TutorialBlocker::TutorialBlocker(OstvarsGameController&) { }

}
