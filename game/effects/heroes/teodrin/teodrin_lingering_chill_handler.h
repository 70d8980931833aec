#pragma once

#include "game/effects/generic/generic_debuff_on_attack_active_effect_key_handler.h"

namespace game
{

// A chill that remains on monsters that survive an explosion.
class TeodrinLingeringChillHandler : public GenericDebuffOnAttackActiveEffectKeyHandler
{
};

}
