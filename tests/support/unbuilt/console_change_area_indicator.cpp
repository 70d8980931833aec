/*
 * Gives the area change indicator empty bodies: building, laying out and updating it leave nothing
 * behind, in any order.
 */
#include "game/console/menu/console_change_area_indicator.h"

#include "tests/support/unbuilt/unbuilt.h"

namespace game
{

UNBUILT ConsoleChangeAreaIndicator::ConsoleChangeAreaIndicator(OstvarsGameController&) { }
UNBUILT void ConsoleChangeAreaIndicator::Init() { }
UNBUILT void ConsoleChangeAreaIndicator::Layout(std::int32_t, float) { }
UNBUILT void ConsoleChangeAreaIndicator::Update(float) { }

}
