/*
 * Gives three kinds of update fixed numbers, from 0 to 2.
 */
#pragma once

#include "game/names.h"

namespace game
{

enum class UpdateFunction { SET = 0, INC = 1, MAX = 2 };

}
