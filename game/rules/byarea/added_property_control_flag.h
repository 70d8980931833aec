#pragma once

#include "game/names.h"

namespace game
{

// Tells whether something counts for a special kind too (True), not for it (False) or for it alone (Only).
enum class AddedPropertyControlFlag { True, False, Only };

// true, false or "only"
AddedPropertyControlFlag ReadControlFlag(const Json&, Symbol key);
bool Admits(AddedPropertyControlFlag, bool isSpecial);

}
