#pragma once

#include "game/effects/core/active_effect_key_handler.h"

namespace game
{

class GaskolDangerSenseHandler : public ActiveEffectKeyHandler
{
public:
    static std::int32_t GetBuffDurationRemaining(Hero*); // seconds

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
