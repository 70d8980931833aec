#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

class ParryDamageHandler : public BaseActiveEffectKeyHandler
{
public:
    bool ParryActive() const; // it adds itself to its slot and removes itself
};

}
