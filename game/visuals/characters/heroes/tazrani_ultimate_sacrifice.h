#pragma once

#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Sends one of her imps to the first target, where it explodes. The ability of the imps does it all.
class FormationCharacterAnimationTazraniUltimateSacrifice : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    bool IdlesWhenStopped() const override { return true; }
    void Deactivate(bool finished) override;

private:
    bool isImpSent = false;
};

}
