#pragma once

#include "game/names.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Pushes back the monsters around him, leaps at one and slams down on all that stand there.
class FormationCharacterAnimationSgtVanterUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;
    void DoDamage(TargetList&) override;
    void JumpUpdate(Vector2 start, Vector2 end, float height, float percent) override;

private:
    const Json& Data() const;
    void AimAround(float radius);
    void PushBack();
    void Leap();
    void Slam();

    bool leaps = false; // towards a monster, so that the frames follow the way
};

}
