#pragma once

#include "engine/core/simple_tween.h"
#include "engine/core/spline_path.h"
#include "game/battle/forward.h"
#include "game/names.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Changed into something that flies, he passes over the monsters, leaves to the right and comes back from the left.
class FormationCharacterAnimationRuvvoUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    void Changes();
    void TakeOff();
    void Fly(float at); // in frames
    void FlyOver(float part);
    void Land();
    Json Sequences() const;

    engine::SimpleTween flight;
    engine::SplinePath wayOff{10}, wayBack{10};
    float reached = 0; // x, where he has struck
    bool isBack = false; // on the way back
    Set<Ref<MonsterTarget>> struck;
};

}
