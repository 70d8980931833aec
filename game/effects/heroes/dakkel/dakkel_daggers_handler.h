#pragma once

#include "game/effects/core/active_effect_key_handler.h"

namespace game
{

class DakkelDaggersHandler : public ActiveEffectKeyHandler
{
public:
    std::int32_t SecondsUntilReduction() const;
    double RicochetChance() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
