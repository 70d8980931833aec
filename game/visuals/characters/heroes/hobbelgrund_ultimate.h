#pragma once

#include "base/subscriptions.h"
#include "engine/core/simple_tween.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Runs in ever smaller circles over the field, drives the monsters together, and strikes them all at once.
class FormationCharacterAnimationHobbelgrundUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    bool PlaysInPause() const override { return true; }
    void Deactivate(bool finished) override;

private:
    void Circle();
    void MoveOnCircle(float part);
    void Drive(float elapsed);
    void Slam();

    Vector2 middle;
    Vector2 radius; // of the first circle
    engine::SimpleTween laps;
    base::Subscriptions whileDriving;
    float passed = 0; // seconds
    Vector2 before; // where he was in the last pass
    Dictionary<Weak<Monster>, float> driven; // when
};

}
