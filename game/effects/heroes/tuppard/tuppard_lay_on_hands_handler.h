#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class TuppardLayOnHandsHandler : public BaseActiveEffectKeyHandler
{
public:
    static double GetHealAmount(Hero*);

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
