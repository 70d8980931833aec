#pragma once

#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Stands beside one target after the other, strikes, and is home again.
class FormationCharacterAnimationBackstabAttack : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void DoDamage(TargetList&) override;
    void StopInternal() override;
    void Deactivate(bool finished) override;

private:
    void Aim(); // at the next target, or none
    void Charge(Callback<void()> then);
    void Strike();
    void HasStruck();
    void StandAt(Vector2, float scaleX);

    Ref<TargetInfo> target; // may be none
    std::size_t next = 0;
    bool striking = false;
    Vector2 home;
    Vector2 there; // beside the target when it was taken
};

}
