#pragma once

#include "engine/core/count_waiter.h"
#include "game/names.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Zhessil dashes to a monster, strikes all around it, sends magic missiles and dashes back.
class FormationCharacterAnimationZhessilWarMagicAttack : public FormationCharacterAnimationAttack
{
public:
    explicit FormationCharacterAnimationZhessilWarMagicAttack(FormationCharacter&);
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    const Json& Data() const;
    std::int32_t SequenceOf(Symbol name) const; // −1 for none
    void Dash(Vector2 to, void (FormationCharacterAnimationZhessilWarMagicAttack::*then)());
    void Swing();
    void Strike();
    void Cast();
    void ShootMissile();
    void GoHome();
    void Arrived();

    engine::CountWaiter running; // the figure and the missiles
    Ref<MonsterTarget> target; // or none
    Vector2 place; // of the target at the start
};

}
