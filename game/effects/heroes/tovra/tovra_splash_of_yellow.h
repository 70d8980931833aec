#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class TovraSplashOfYellow : public BaseActiveEffectKeyHandler
{
public:
    static Quad GetCurrentGoldBonus(Hero*);

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
