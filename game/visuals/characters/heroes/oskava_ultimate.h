#pragma once

#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Leaps before the party and strikes all targets from there with a wave.
class FormationCharacterAnimationOskavaUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void DoDamage(TargetList&) override;
    bool IdlesWhenStopped() const override { return true; }
    void Deactivate(bool finished) override;

private:
    void Leap(Vector2 to, Callback<void()> arrived);
    void ShowWave();
};

}
