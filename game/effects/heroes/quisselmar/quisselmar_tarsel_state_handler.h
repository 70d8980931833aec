#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class QuisselmarRaroStateHandler : public BaseActiveEffectKeyHandler
{
public:
    std::string GetEffectDescription(bool shortForm) const;
    std::string GetMeatSauceEffectDescription(bool shortForm) const;
    std::string GetRoastedVegetablesEffectDescription(bool shortForm) const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
