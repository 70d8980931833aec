#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Dakkel's daggers may jump to further monsters. Each jump is a stack of the next key; the stacks decay with time.
class DakkelDaggersHandler : public BaseActiveEffectKeyHandler
{
public:
    std::int32_t SecondsUntilReduction() const; // 0 without stacks
    double RicochetChance() const; // percent
    std::int32_t Limit() const; // jumps of one dagger
    void DidRicochet();

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    EffectStacks* Jumps() const; // or none
    void WatchReduction();
    void SecondsChanged();

    Weak<engine::SimpleTimer> reduction;
};

}
