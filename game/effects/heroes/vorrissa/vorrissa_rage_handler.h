#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class VorrissaRageHandler : public BaseActiveEffectKeyHandler
{
public:
    static std::int64_t MaxRageStacks(Hero*);
    static float ReducePercent(Hero*);

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
