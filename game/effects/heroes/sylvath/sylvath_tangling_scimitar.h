#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Lies on a monster: stuns it and all monsters around it at once, and hurts the others.
class SylvathTanglingScimitar : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
};

}
