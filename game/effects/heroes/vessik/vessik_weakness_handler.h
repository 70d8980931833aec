#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class VessikWeaknessHandler : public BaseActiveEffectKeyHandler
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
