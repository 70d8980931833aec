#pragma once

#include "game/effects/core/active_effect_key_handler.h"

namespace game
{

class BasimelSelfSacrificeHandler : public ActiveEffectKeyHandler
{
public:
    std::int32_t DurationRemaining() const; // seconds
    std::int32_t CooldownRemaining() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
