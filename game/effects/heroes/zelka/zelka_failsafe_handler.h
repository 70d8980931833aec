#pragma once

#include "game/effects/core/active_effect_key_handler.h"

namespace game
{

class ZelkaFailsafeHandler : public ActiveEffectKeyHandler
{
public:
    std::string EffectDescription(bool shortForm) const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
