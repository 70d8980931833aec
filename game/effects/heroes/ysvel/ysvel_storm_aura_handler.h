#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class YsvelStormAuraHandler : public BaseActiveEffectKeyHandler
{
public:
    std::int32_t GetNumElectrifiedEnemies() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
