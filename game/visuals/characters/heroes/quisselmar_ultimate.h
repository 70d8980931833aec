#pragma once

#include "engine/display/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/visuals/characters/aftermath.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Quisselmar leaps to the front and sends an arc of light over the battlefield.
class FormationCharacterAnimationQuisselmarUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;
    void Pause() override;
    void Resume() override;

protected:
    void StopInternal() override;
    void Deactivate(bool finished) override;

private:
    void Leap(Vector2 to, float speed, void (FormationCharacterAnimationQuisselmarUltimate::*then)());
    void Shine();
    void Land() { Complete(); }
};

// Strikes each monster that was there at its start, once, when it passes. Fiends and undead get an effect as well.
class QuisselmarArc : public Aftermath
{
public:
    QuisselmarArc(HeroAttackInstance&, Vector2 from, Quad damage);
    void Go(); // to the right edge of the field

protected:
    void Update(float elapsed) override;

private:
    void Strike(Monster&);
    void Burn(Monster&);

    const Vector2 from;
    const Quad damage;
    const Ref<EffectDef> burn; // or none
    float x;
    std::vector<Ref<MonsterTarget>> ahead;
    std::vector<Ref<engine::Drawable>> lights; // none in headless parties
};

}
