#pragma once

#include "engine/core/count_waiter.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Kelvareth shoots from the other end of the field. Monsters that were hit shortly before are hit once more.
class FormationCharacterAnimationKelvarethBaseAttack : public FormationCharacterAnimationAttack
{
public:
    explicit FormationCharacterAnimationKelvarethBaseAttack(FormationCharacter&);
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    void Play(Symbol sequence, Callback<void()> then);
    void GoThere();
    void GoBack();
    void ShootAtAll();
    Quad BonusDamage() const;

    Quad bonus; // as it was when the run began
    engine::CountWaiter running; // the figure and its projectiles
};

}
