#pragma once

#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Kelvareth appears above his target, pounces, and is healed by what he does to it.
class FormationCharacterAnimationKelvarethUltimate : public FormationCharacterAnimationAttack
{
public:
    explicit FormationCharacterAnimationKelvarethUltimate(FormationCharacter&);
    void Start(const AttackRun&) override;

protected:
    void DoDamage(TargetList&) override;
    void Deactivate(bool finished) override;

private:
    std::int32_t SequenceOf(Symbol name) const;
    void Teleport(Callback<void()> then);
    void Pounce();
    void Bite();
    void GoBack();

    Ref<MonsterTarget> prey;
    Vector2 start; // of the pounce
    engine::SimpleTimer biteTimer;
};

}
