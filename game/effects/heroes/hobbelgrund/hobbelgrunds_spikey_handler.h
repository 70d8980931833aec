#pragma once

#include "game/effects/core/active_effect_key_handler.h"

namespace game
{

class HobbelgrundsSpikeyHandler : public ActiveEffectKeyHandler
{
public:
    std::string GetCooldownDesc() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
