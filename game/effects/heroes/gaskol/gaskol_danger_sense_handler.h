#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class GaskolDangerSenseHandler : public BaseActiveEffectKeyHandler
{
public:
    static std::int32_t GetBuffDurationRemaining(Hero*); // seconds

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
