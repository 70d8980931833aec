#pragma once

#include "game/names.h"

namespace game
{

class TutorialConditionHandler;

namespace TutorialConditions
{
// None for unknown names, and for what the controller answers itself.
Ref<TutorialConditionHandler> Make(Symbol name);
std::vector<Symbol> Names();
}

}
