#pragma once

#include "game/effects/core/active_effect_key_handler.h"

namespace game
{

class ZelkaCuriosityHandler : public ActiveEffectKeyHandler
{
public:
    std::string GetEffectDescription(bool shortForm) const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
