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
    void Deactivate(bool finished) override;
    void DoDamage(TargetList&) override;

private:
    void StandAt(Vector2, float scaleX);

    Ref<TargetInfo> target; // or none
};

}
