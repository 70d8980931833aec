#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class WizzikWaspirationHandler : public BaseActiveEffectKeyHandler
{
public:
    std::int32_t WaspKillCount() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
