#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class HobbelgrundsSpikeyHandler : public BaseActiveEffectKeyHandler
{
public:
    std::string GetCooldownDesc() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
