#pragma once

#include "game/visuals/characters/heroes/jump_attack.h"

namespace game
{

// A jump attack between two transformations. Each one strengthens him for a while.
class FormationCharacterAnimationTobrandUltimate : public FormationCharacterAnimationJumpAttack
{
public:
    using FormationCharacterAnimationJumpAttack::FormationCharacterAnimationJumpAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    void End(bool finished);
    void AddStack();
    void TellTransformed();

    bool isTransformed = false;
    bool hasStack = false; // got it for this run
};

}
