#pragma once

#include "game/names.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace engine
{
class DrawableAnimator;
}

namespace game
{

// A stone foot falls on the field and hits all targets.
class FormationCharacterAnimationRovethUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    void Drop();
    void ShowFoot();
    void ShowDust(Vector2 place);
    void Stomp();
    void Strike();
    void Rest();

    // None in headless parties
    Ref<engine::DrawableAnimator> foot;
    Ref<ParticleSystem> dust; // until the foot has faded
};

}
