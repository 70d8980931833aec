#pragma once

#include "game/battle/forward.h"
#include "game/names.h"
#include "game/visuals/characters/formation_character_animation.h"

namespace game
{

class FormationCharacterAnimationNibboAttack : public FormationCharacterAnimation
{
public:
    using FormationCharacterAnimation::FormationCharacterAnimation;
    void Start(Callback<void(Monster&)> startAttack, Callback<void(Monster&, bool cancelled)> endAttack,
        Callback<void()> whenNoMoreEnemies, bool allowRepeats);
    void PickNewEnemy(bool jumpedToCenter);
    void Finish();
    Callback<void()> FinishedCallback;
};

}
