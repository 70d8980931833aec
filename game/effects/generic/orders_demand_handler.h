#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class OrdersDemandHandler : public BaseActiveEffectKeyHandler
{
public:
    std::string GetCooldownDesc() const;
    std::string GetUnflinchingHatredDesc() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
