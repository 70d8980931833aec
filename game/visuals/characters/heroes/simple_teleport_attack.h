#pragma once

#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Vanishes to its target at one frame and comes back at another.
class FormationCharacterAnimationSimpleTeleportAttack : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void StopInternal() override;
    void CompleteInternal() override;
    void DoDamage(TargetList&) override;

private:
    void StandAt(Vector2, float scaleX);
    void GoHome();

    Ref<TargetInfo> target; // or none
};

}
