#pragma once

#include "game/battle/heroes/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"
#include "game/visuals/forward.h"

namespace game
{

// Once in each attack, the hero's figure strikes those again whom it has just hit. Each key has one of its own, on the
// hero who is its target. The one with the highest "priority" acts first.
class AttackHitsAgainHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void AttackStarted(HeroAttackInstance&);
    void SequenceFinished(HeroAttackInstance&);
    void Forget(HeroAttackInstance&); // the attack was repeated, or is over
    bool MayRepeat(const HeroAttackInstance&) const;
    void Repeat(HeroAttackInstance&) const;

    Weak<Hero> attacker;
    Set<Weak<HeroAttackInstance>> attacks; // attacks whose first part isn't over
};

}
