/*
 * Names the four sides and the centre for transitions.
 */
#pragma once

#include "engine/names.h"

namespace engine
{

enum class TransitionLocation { Left, Right, Top, Bottom, Center };

}
