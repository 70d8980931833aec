#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class DakkelDaggersHandler : public BaseActiveEffectKeyHandler
{
public:
    std::int32_t SecondsUntilReduction() const;
    double RicochetChance() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
