#pragma once

#include "game/effects/core/active_effect_key_handler.h"

namespace game
{

class TeodrinChromatHandler : public ActiveEffectKeyHandler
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
