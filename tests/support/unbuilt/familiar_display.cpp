/*
 * Keeps familiars out of the battle: none are loaded or updated, and the count of clickers is zero
 * whatever was initialised.
 */
#include "game/visuals/familiars/familiar_display.h"

#include "tests/support/unbuilt/unbuilt.h"

namespace game
{

UNBUILT FamiliarDisplay::FamiliarDisplay(OstvarsGameController&) { }
UNBUILT std::int32_t FamiliarDisplay::NumClickers() const
{
    return 0;
}
UNBUILT void FamiliarDisplay::LoadFamiliarData() { }
UNBUILT void FamiliarDisplay::Init(bool) { }
UNBUILT void FamiliarDisplay::Update(float) { }
UNBUILT void FamiliarDisplay::Clear(bool) { }

}
