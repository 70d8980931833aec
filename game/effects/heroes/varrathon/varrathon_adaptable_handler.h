#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Counts for each specialization that he has chosen the heroes whom it doesn't suit.
class VarrathonAdaptableHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void CountSoon();
    void Count();
    void AmountChanged(EffectKeyCollection&, EffectKey&);
    EffectStacks* Stacks() const; // of the effect's second key, or none

    engine::SimpleTimer delay; // many changes at once count as one
};

}
