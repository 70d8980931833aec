#pragma once

#include "game/names.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Dashes to a target, then to any other monster, strikes both, and dashes home.
class FormationCharacterAnimationTovraBaseAttack : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    void StrikeThere(MonsterTarget*, Callback<void()> then); // without a target at home
    void StrikeAnother();
    void Dash(Vector2 to, float facedX, Callback<void()> arrived);
    void Strike();

    Ref<MonsterTarget> struck;
};

}
