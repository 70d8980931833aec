#pragma once

#include "game/effects/core/active_effect_key_handler.h"

namespace game
{

class ReviveWithEffectHandler : public ActiveEffectKeyHandler
{
public:
    std::string GetDjinnDescription(bool shortForm) const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
