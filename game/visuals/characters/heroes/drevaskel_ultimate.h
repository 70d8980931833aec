#pragma once

#include "game/visuals/characters/aftermath.h"
#include "game/visuals/characters/formation_character_animation.h"

namespace game
{

// At its end he gets an effect, and fog covers the field for a while.
class FormationCharacterAnimationDrevaskelUltimate : public FormationCharacterAnimation
{
public:
    using FormationCharacterAnimation::FormationCharacterAnimation;
    void Start(const AttackRun&) override;
    bool IsAttack() const override { return true; }

private:
    void BringFog(HeroAttackInstance&);

    Weak<Aftermath> fog; // of the last run
};

// Fades in and out. Where the weather has brought fog already, that one stays as it is.
class DrevaskelFog : public Aftermath
{
public:
    explicit DrevaskelFog(HeroAttackInstance&);

protected:
    void Update(float elapsed) override;
    void Ended() override;

private:
    Weak<FogEffect> fog; // or none
    float passed = 0;
};

}
