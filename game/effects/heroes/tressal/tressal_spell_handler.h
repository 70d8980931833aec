#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// A spell that goes with some of the hero's base attacks, which count them and cast it.
class TressalSpellHandler : public BaseActiveEffectKeyHandler
{
public:
    bool CountAttack(); // whether the spell goes with this one
    virtual void Cast() = 0;

protected:
    explicit TressalSpellHandler(std::int32_t usualAttacks) : usualAttacks(usualAttacks) { }
    void AddEffect() override { attacks = 0; }

private:
    const std::int32_t usualAttacks; // for each cast
    std::int32_t attacks = 0; // since the last one
};

}
