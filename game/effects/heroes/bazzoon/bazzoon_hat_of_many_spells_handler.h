#pragma once

#include "game/effects/generic/generic_debuff_on_attack_active_effect_key_handler.h"

namespace game
{

// Bazzoon's attacks put varying effects on the monsters that they hit.
class BazzoonHatOfManySpellsHandler : public GenericDebuffOnAttackActiveEffectKeyHandler
{
};

}
