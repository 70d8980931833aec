#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class DoritheChannelDivinityControllerHander : public BaseActiveEffectKeyHandler
{
public:
    static float GetBuffTimeRemaining(Hero*); // seconds

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
