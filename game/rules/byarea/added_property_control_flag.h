#pragma once

#include "game/names.h"

namespace game
{

enum class AddedPropertyControlFlag { True, False, Only };

}
