#pragma once

#include "game/effects/core/active_effect_key_handler.h"

namespace game
{

class DamageTypeKilledMonsterDamageModHandler : public ActiveEffectKeyHandler
{
public:
    std::string GetEffectDescription() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
