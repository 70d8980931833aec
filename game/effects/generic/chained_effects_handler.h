#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Applies the other keys of its effect one after another, each for a time of its own. The effect ends with the last.
class ChainedEffectsHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override { Unapply(); }

private:
    void ApplyNext();
    void Unapply();

    std::vector<Weak<EffectKeyHandler>> steps;
    std::vector<double> seconds; // of each step
    std::size_t next = 0;
    Weak<EffectKeyHandler> applied;
    engine::SimpleTimer timer;
};

}
