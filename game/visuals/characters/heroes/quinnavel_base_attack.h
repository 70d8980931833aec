#pragma once

#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Charges at one of the targets and knocks it back, at the monster nearest to her then and stabs it, and home again.
class FormationCharacterAnimationQuinnavelBaseAttack : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    using Step = void (FormationCharacterAnimationQuinnavelBaseAttack::*)();
    void Charge(MonsterTarget* at, Step next); // none: home
    void AtFirst();
    void GoOn();
    void AtNearest();
    void GoHome();
    void AtHome() { Complete(); }
    void KnockBack();
    void Strike();
    MonsterTarget* FindNearest() const;
    std::int32_t Number(Symbol name, std::int32_t usual) const; // of the attack's data

    Ref<MonsterTarget> first; // or none
    Ref<MonsterTarget> struck; // of this charge, or none
};

}
