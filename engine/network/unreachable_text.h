#pragma once

#include "engine/names.h"

namespace engine
{

// That the servers can't be reached, and what the player can do.
std::string UnreachableText(Symbol whatToDo, std::string_view english);

}
