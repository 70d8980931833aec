#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class OmbrelDeathWardHandler : public BaseActiveEffectKeyHandler
{
public:
    static std::string GetCurrentCooldownDescription(Hero*);
    static std::optional<float> GetTotalCooldownTime(Hero*); // seconds

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
