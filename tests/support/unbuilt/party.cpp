#include "game/effects/heroes/drusemara/drusemara_inner_circle_handler.h"
#include "tests/support/unbuilt/unbuilt.h"

// What a party calls when it begins to play, saves and ends.
namespace game
{

UNBUILT void DrusemaraInnerCircleHandler::InitInnerCircleValdrunsForGameInstance(QuellaneGameInstance&) { }

}
