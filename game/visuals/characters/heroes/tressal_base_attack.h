#pragma once

#include "engine/display/drawable_animator.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

class TressalSpellHandler;

// Shoots an arrow at each target. Before some of them she casts her spells.
class FormationCharacterAnimationTressalBaseAttack : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    const Json& Data() const;
    Quad DamageToFavoredFoes() const;
    using Step = void (FormationCharacterAnimationTressalBaseAttack::*)();
    void Play(Symbol sequenceName, Symbol frameName, Step atFrame, Step then);
    void PlaySoundOf(Symbol action);
    void Cast();
    void ShowSpell();
    void DrawArrow();
    void ShootArrows();

    Weak<TressalSpellHandler> polymorph; // each only if it goes with this attack
    Weak<TressalSpellHandler> stoneskin;
    Quad extraDamage; // of an arrow to a favored foe
    Ref<engine::DrawableAnimator> spell; // what shows; none before the first
};

}
