#pragma once

#include "game/names.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Dashes to one of his targets, strikes all around it as hard as his ultimate, and dashes home.
class FormationCharacterAnimationVorthaneSlayerBaseAttack : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    void Attack();
    void Strike();
    void GoHome();

    Ref<TargetInfo> chosen;
    Quad strength; // of the blow
    Weak<FormationCharacterAnimation> dash;
};

}
