#pragma once

#include "game/effects/core/active_effect_key_handler.h"

namespace game
{

// An ability of a monster, which again and again puts an effect on heroes. How likely that is depends on their
// constitution.
class VespithHandler : public ActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;

protected:
    void AddEffect() override;

private:
    void Attack();
    double ChanceFor(const Hero&) const; // percent

    Weak<Monster> monster;
    Ref<EffectDef> given; // or none
    std::int32_t seconds = 0; // between two attacks
    std::vector<std::int32_t> constitutions; // from which on a chance holds, the lowest first
    std::vector<std::int32_t> chances;
    engine::SimpleTimer timer;
};

}
