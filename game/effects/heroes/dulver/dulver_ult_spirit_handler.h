#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// For a while after his ultimate he has another base attack, and each sends a spirit that strikes one more monster.
class DulverUltSpiritHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void AttackEnded(HeroAttackInstance&);
    void UltimateEnded(HeroAttackInstance&);
    Monster* ChooseTarget(const HeroAttackInstance&) const;

    engine::SimpleTimer duration;
    Ref<Effect> otherAttack; // or none
    Quad damage; // of a spirit
    std::size_t lastGraphic = 0;
};

}
