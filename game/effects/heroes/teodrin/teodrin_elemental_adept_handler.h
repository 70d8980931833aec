#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class TeodrinElementalAdeptHandler : public BaseActiveEffectKeyHandler
{
public:
    static double GetElementalAdeptTimer(IEffectSource*); // seconds

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
