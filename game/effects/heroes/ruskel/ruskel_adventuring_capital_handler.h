#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Coins rain on Ruskel whenever an upgrade has gained so many stacks.
class RuskelAdventuringCapitalHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void StacksUpdated();
    void DropCoin();

    Ref<EffectStackWatcher> stacks;
    engine::SimpleTimer rain;
    std::int32_t coinsLeft = 0;
};

}
