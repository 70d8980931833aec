#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class BratheAccursedSpecterHandler : public BaseActiveEffectKeyHandler
{
public:
    std::int32_t SpawnedSpectersCount() const;
    std::int32_t GetSpecterDebuffStacks(const Monster&) const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
