/*
 * Adds nothing to its base class but a type of its own.
 */
#pragma once

#include "game/effects/core/base_affiliation_stack_active_effect_key_handler.h"

namespace game
{

class GorrickGharmundelStackHandler : public BaseGharmundelStackActiveEffectKeyHandler
{
};

}
