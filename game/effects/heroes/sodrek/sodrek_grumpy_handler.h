#pragma once

#include "game/effects/core/active_effect_key_handler.h"

namespace game
{

class SodrekGrumpyHandler : public ActiveEffectKeyHandler
{
public:
    std::string GetStackDisplayString() const;
    float GetStacksPerTick() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
