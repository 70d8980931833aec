#pragma once

#include "game/names.h"

namespace game
{

class TutorialConditionHandler;

// Free functions.
namespace TutorialConditions
{
Ref<TutorialConditionHandler> Make(Symbol name); // none for what the controller answers itself
std::vector<Symbol> Names();
}

}
