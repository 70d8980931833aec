#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Hurts the monsters that have the key so many times, by the party's ultimate damage at that moment, and ends its
// effect.
class BUDDotHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void Tick();

    engine::SimpleTimer timer;
    std::int32_t ticks = 0;
};

}
