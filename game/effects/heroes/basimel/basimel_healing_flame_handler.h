#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class BasimelHealingFlameHandler : public BaseActiveEffectKeyHandler
{
public:
    Quad AmountHealed() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
