#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class TeodrinChromatHandler : public BaseActiveEffectKeyHandler
{
public:
    std::int32_t LingeringChillStackResetPercentage() const;
    Quad LastElementalExplosionDamage() const;
    std::int32_t MaxElementalAdeptStacks() const;
    std::int32_t ElementalAdeptStacks() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
