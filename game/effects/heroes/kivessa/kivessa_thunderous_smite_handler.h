#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class KivessaThunderousSmiteHandler : public BaseActiveEffectKeyHandler
{
public:
    std::int32_t CooldownRemaining() const; // seconds
    static std::optional<float> GetTotalCooldownTime(Hero*);

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
