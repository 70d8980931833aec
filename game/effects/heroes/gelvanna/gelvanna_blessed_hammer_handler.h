#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class GelvannaBlessedHammerHandler : public BaseActiveEffectKeyHandler
{
public:
    void UltimateAttackActivated(Quad bonus, std::int32_t seconds);

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
