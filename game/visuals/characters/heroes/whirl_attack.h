/*
 * Declares an attack that moves by the jumps of its base class and hooks into their updates to
 * show the spinning.
 */
#pragma once

#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Spins to its target, strikes, and hops home.
class FormationCharacterAnimationWhirlAttack : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void StopInternal() override;
    void Deactivate(bool finished) override;
    void JumpUpdate(Vector2 start, Vector2 end, float height, float percent) override;

private:
    void Strike(TargetInfo*);
    void HopHome();

    float seconds = 0; // of the way there
    // True from Start until Strike, so the hop home doesn't spin.
    bool spins = false;
};

}
