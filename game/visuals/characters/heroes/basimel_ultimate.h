#pragma once

#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Basimel calls down a storm of fire that hurts all monsters again and again. Meanwhile she flies off to the right and
// comes back from the left.
class FormationCharacterAnimationBasimelUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    bool PlaysInPause() const override { return true; }
    void Deactivate(bool finished) override;

private:
    void BeginStorm();
    void Burn();
    void Fly(Vector2 from, Vector2 to, float seconds, Callback<void()> then = {});
    void FlyOff();
    void ComeBack();

    engine::SimpleTween flight;
    engine::SimpleTimer ticker;
    std::int32_t ticksLeft = 0;
    bool gliding = false; // the frames of gliding go to and fro
};

}
