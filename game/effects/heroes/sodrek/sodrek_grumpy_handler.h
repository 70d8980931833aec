#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class SodrekGrumpyHandler : public BaseActiveEffectKeyHandler
{
public:
    std::string GetStackDisplayString() const;
    float GetStacksPerTick() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
