#pragma once

#include "game/effects/core/active_effect_key_handler.h"

namespace game
{

class VessikWeaknessHandler : public ActiveEffectKeyHandler
{
public:
    std::int32_t CurrentStacks() const;
    std::int32_t MaxStacks() const;
    Quad GetTotalBuffPercent() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
