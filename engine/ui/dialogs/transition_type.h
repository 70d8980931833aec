/*
 * Names the two states, shown and hidden, for transitions.
 */
#pragma once

#include "engine/names.h"

namespace engine
{

enum class TransitionType { Shown, Hidden };

}
