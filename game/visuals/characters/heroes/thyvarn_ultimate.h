#pragma once

#include "game/battle/forward.h"
#include "game/names.h"
#include "game/visuals/characters/aftermath.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Strikes its targets and lets a spirit go, and at the end he is as excited as he can be.
class FormationCharacterAnimationThyvarnUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void StopInternal() override;
    void Deactivate(bool finished) override;

private:
    void Celebrate() const;

    Weak<Aftermath> spirit; // of the last run
};

// Appears, then rushes off to the right, and strikes and pushes back each monster that it passes once.
class ThyvarnSpirit : public Aftermath
{
public:
    ThyvarnSpirit(HeroAttackInstance&, engine::Drawable& layer, Vector2 place, Quad damage);

protected:
    void Update(float elapsed) override;

private:
    void Rush();
    void Strike(Monster&);

    const Ref<engine::Drawable> node;
    const Quad damage;
    bool rushes = false;
    Set<Weak<Monster>> struck;
};

}
