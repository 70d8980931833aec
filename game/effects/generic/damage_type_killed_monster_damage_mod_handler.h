#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class DamageTypeKilledMonsterDamageModHandler : public BaseActiveEffectKeyHandler
{
public:
    std::string GetEffectDescription() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
