#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/drawable_animator.h"
#include "game/names.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Belvan fades away, startles a monster from behind, strikes it once and comes back. The more heroes of his city stand
// with him, the harder he strikes.
class FormationCharacterAnimationBelvanUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;
    void DoDamage(TargetList&) override;

private:
    Monster* Victim() const; // or none
    void Hold(bool);
    void Fade(float to, Callback<void()> then);
    void Strike();
    void Startle(Monster&);
    void EndStartle();
    void GoBack();

    engine::SimpleTween fading;
    Ref<engine::DrawableAnimator> startled; // over the monster; none in headless parties
};

}
