#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// On a monster: stuns it and all around it at once, and hurts those.
class SylvathTanglingScimitar : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
};

}
