#pragma once

#include "game/names.h"
#include "game/visuals/characters/heroes/acid_pool.h"
#include "game/visuals/characters/heroes/jump_attack.h"

namespace game
{

// After the strike the hero leaps before his party, and spits a pool of acid.
class FormationCharacterAnimationVostragUltimate : public FormationCharacterAnimationJumpAttack
{
public:
    using FormationCharacterAnimationJumpAttack::FormationCharacterAnimationJumpAttack;
    void Start(const AttackRun&) override;

protected:
    void StartJumpBack() override;

private:
    float WhereToSpitFrom() const; // x
    void Retch();
    void Spit();

    bool hasSpat = false; // in this run
};

// Grows to the height of the field. Monsters make it bubble.
class AcidVomitPool : public AcidPool
{
public:
    AcidVomitPool(HeroAttackInstance&, Vector2 center, const Acid&);

protected:
    void Draw() override;
    void Bubble(float elapsed) override;
};

}
