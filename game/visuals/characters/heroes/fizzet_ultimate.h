#pragma once

#include "game/battle/formation/forward.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Leaps on his target and bites it. Its blood heals him and all who share his taste. Fixed frames of his figure say
// when.
class FormationCharacterAnimationFizzetUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;
    void JumpUpdate(Vector2 start, Vector2 end, float height, float percent) override;

private:
    void Leap();
    void Bite();
    bool SharesBlood(Hero&) const;
    void SendBlood(Vector2 from, FormationSlot& to) const;

    bool leaps = false; // towards the target
};

}
