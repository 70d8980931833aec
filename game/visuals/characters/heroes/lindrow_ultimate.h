#pragma once

#include "game/visuals/characters/heroes/jump_attack.h"

namespace game
{

// A jump attack whose leap throws sparks.
class FormationCharacterAnimationLindrowUltimate : public FormationCharacterAnimationJumpAttack
{
public:
    using FormationCharacterAnimationJumpAttack::FormationCharacterAnimationJumpAttack;

protected:
    void Jump(bool useChargeSequence) override;
    void JumpDone() override;
    void Deactivate(bool finished) override;

private:
    void StartSparks();
    void EndSparks(); // those that fly go out by themselves

    Ref<ParticleSystem> sparks; // of this leap; none in headless parties
};

}
