#pragma once

#include "game/effects/core/active_effect_key_handler.h"

namespace game
{

class YsvelStormAuraHandler : public ActiveEffectKeyHandler
{
public:
    std::int32_t GetNumElectrifiedEnemies() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
