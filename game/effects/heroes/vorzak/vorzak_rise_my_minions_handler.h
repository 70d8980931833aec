#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class VorzakRiseMyMinionsHandler : public BaseActiveEffectKeyHandler
{
public:
    static float GetBuffedSpawnRate(Hero*);
    static std::int32_t GetActiveZombieCount(Hero*); // 0 without the ability

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
