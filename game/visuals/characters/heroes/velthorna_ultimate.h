#pragma once

#include "engine/core/count_waiter.h"
#include "engine/display/node/display_tree.h"
#include "game/visuals/characters/aftermath.h"
#include "game/visuals/characters/formation_character_animation_attack.h"
#include "game/visuals/characters/heroes/single_hits.h"

namespace game
{

class VelthornaWave;

// Sends a dark wave over the field, and protects her friends.
class FormationCharacterAnimationVelthornaUltimate : public FormationCharacterAnimationAttack
{
public:
    explicit FormationCharacterAnimationVelthornaUltimate(FormationCharacter&);
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    void SendWave();

    engine::CountWaiter running; // the figure and the wave
    Weak<VelthornaWave> wave;
};

// Strikes each monster that it reaches once, and pushes it back.
class VelthornaWave : public Aftermath
{
public:
    VelthornaWave(HeroAttackInstance&, Vector2 origin, Quad damage, Callback<void()> ended);

protected:
    void Update(float elapsed) override;
    void Ended() override;

private:
    void StrikeWithin(float radius);
    void MakeNodes();
    void Draw();

    const Vector2 origin;
    const Quad damage;
    const Callback<void()> ended;
    float passed = 0; // seconds
    Set<Ref<MonsterTarget>> reached;
    SingleHits hits;
    // None in headless parties
    Ref<DrawableCircle> ring, pulse;
    Ref<engine::Drawable> shine, bubble;
    Ref<ParticleSystem> sparks;
};

}
