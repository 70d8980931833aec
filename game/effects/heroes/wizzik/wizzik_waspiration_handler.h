#pragma once

#include "game/effects/core/active_effect_key_handler.h"

namespace game
{

class WizzikWaspirationHandler : public ActiveEffectKeyHandler
{
public:
    std::int32_t WaspKillCount() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
