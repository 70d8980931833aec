#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/display_tree.h"
#include "game/names.h"
#include "game/visuals/characters/formation_character_animation_attack.h"
#include "game/visuals/forward.h"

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

    engine::SimpleTween footTween; // goes on while the party's timers wait
    Ref<engine::Drawable> foot; // these: none in headless parties
    Ref<engine::Drawable> stone; // inside it, trembles
    Ref<ParticleSystem> dust; // until the foot has faded
};

}
