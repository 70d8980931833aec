#pragma once

#include "game/battle/heroes/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Each key behind its own in the effect gives the hero another ultimate. They take turns, and share one cooldown.
class SolvessaUltimateHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void AttackEnded(HeroAttackInstance&);
    void Take(std::int32_t index);
    void PutBack();

    std::int32_t taken = 1; // the index of its key in the effect
};

}
