#pragma once

#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Lioma flies up and lands among the monsters, where she communes with Morivex as long as Yubbi, who flies round the
// field, finds new monsters to put effects on. Then she strikes all that are near.
class FormationCharacterAnimationLiomaUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    class Morivex;
    class Yubbi;

    void FlyUp();
    void LandInTheMiddle();
    void BeginToCommune();
    void WaitForYubbi(); // anew
    void TurnBack();
    void Strike();
    void Wait(float seconds, Callback<void(float)> update); // the figure stands still meanwhile

    engine::SimpleTween move;
    engine::SimpleTimer commune;
    float framerate = 30; // her usual one
    Ref<BlurLine> trail; // of the landing; none in headless parties
    Ref<Morivex> morivex; // none in headless parties
    Ref<Yubbi> yubbi;
};

}
