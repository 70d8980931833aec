#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class BasimelSelfSacrificeHandler : public BaseActiveEffectKeyHandler
{
public:
    std::int32_t DurationRemaining() const; // seconds
    std::int32_t CooldownRemaining() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
