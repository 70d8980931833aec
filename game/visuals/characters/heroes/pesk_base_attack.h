#pragma once

#include "engine/core/count_waiter.h"
#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/node/display_tree.h"
#include "game/names.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Stabs one monster, returns, and shoots a beam at the weakest. Each hit counts for more while Selvhara is with him.
class FormationCharacterAnimationPeskBaseAttack : public FormationCharacterAnimationAttack
{
public:
    explicit FormationCharacterAnimationPeskBaseAttack(FormationCharacter&);
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    const Json& Data() const;
    void Dash(Vector2 to, Callback<void()> then);
    void GoToMonster();
    void Return();
    void Cast();
    void Shoot();
    void ShowBeam(Vector2 from, Vector2 to);
    void FadeBeam(float part);
    void HideBeam();
    void Hit(Symbol sound);

    engine::CountWaiter running; // the figure and the beam
    Weak<Monster> target;
    Ref<BeamLine> beam; // only while it is shown
    engine::SimpleTimer beamHit, beamEnd; // go on while the party's timers wait
    engine::SimpleTween beamFade;
    Ref<engine::Drawable> impact; // only while the beam is shown
};

}
