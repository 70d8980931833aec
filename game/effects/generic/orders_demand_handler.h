#pragma once

#include "game/effects/core/active_effect_key_handler.h"

namespace game
{

class OrdersDemandHandler : public ActiveEffectKeyHandler
{
public:
    std::string GetCooldownDesc() const;
    std::string GetUnflinchingHatredDesc() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
