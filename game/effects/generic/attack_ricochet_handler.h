#pragma once

#include "base/slab_vector.h"
#include "game/battle/heroes/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Each hit of the hero jumps on to a monster nearby, and from there to the next, with a part of the damage each time.
class AttackRicochetHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override { chains.clear(); }

private:
    // The way that one hit has taken.
    struct Chain {
        Weak<HeroAttackInstance> attack;
        base::SlabVector<Ref<MonsterTarget>> targets; // the last one was hit last, or is about to be
        std::int32_t jumpsLeft = 0;
    };

    void AttackLanded(HeroAttackInstance&, MonsterTarget&, const DamageResult&, Quad damage);
    Chain TakeChain(HeroAttackInstance&, MonsterTarget& hit);
    MonsterTarget* ChooseNext(const Chain&) const; // or none

    std::vector<Chain> chains;
};

}
