#pragma once

#include "engine/core/count_waiter.h"
#include "engine/display/drawable_animator.h"
#include "game/names.h"
#include "game/visuals/characters/formation_character_animation_attack.h"
#include "game/visuals/forward.h"

namespace game
{

// A scene in the middle of the field: she fights an enemy who comes in, and he flies off again. It hurts nobody; what
// the attack does is its complete effect.
class FormationCharacterAnimationQueniraUltimate : public FormationCharacterAnimationAttack
{
public:
    explicit FormationCharacterAnimationQueniraUltimate(FormationCharacter&);
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    void Slide(Vector2 to, Callback<void()> then);
    void Fight();
    void ShowEnemy();
    void ShowSword(Vector2 from);
    void AddGears(engine::Drawable& enemy);
    Rect Field() const;

    engine::CountWaiter bothParts;
    Vector2 home;
    Ref<engine::DrawableAnimator> enemy, sword; // none in headless parties
    Ref<ParticleSystem> gears;
};

}
