#pragma once

#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// The earth erupts below the first target, and strikes all round it.
class FormationCharacterAnimationTamsivaleUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    bool IdlesWhenStopped() const override { return true; }
    void Deactivate(bool finished) override;
    void DoDamage(TargetList&) override;

private:
    Ref<MonsterTarget> target; // or none
};

}
