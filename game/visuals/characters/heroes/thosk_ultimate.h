#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/node/display_tree.h"
#include "game/names.h"
#include "game/visuals/characters/aftermath.h"
#include "game/visuals/characters/formation_character_animation_attack.h"
#include "game/visuals/characters/heroes/single_hits.h"
#include "game/visuals/forward.h"

namespace game
{

class ThoskLights;

// A concert: spotlights go on, he plays his solo, the lights go off again.
class FormationCharacterAnimationThoskUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    Vector2 Instrument() const;
    void SetLights(float on);
    void Play();
    void PlaySolo();
    void SongEnds();

    engine::SimpleTween lightsTween;
    // None in headless parties
    Ref<ThoskLights> lights;
    Ref<LightningEffect> gloom; // over the battlefield
    Ref<ParticleSystem> notes;
};

// Six spotlights on a place.
class ThoskLights : public engine::Drawable
{
public:
    explicit ThoskLights(Vector2 target);
    // 0 is dark. Up to the half they go on one by one, from there on they turn to the place. Gives the part that is on.
    float SetOn(float part);
    void Strobe(bool); // after it they go off in the order in which they went on

private:
    struct Spotlight {
        Ref<Drawable> shaft;
        Ref<Drawable> spot; // on the ground
        Vector2 lamp;
    };

    static void Aim(const Spotlight&, Vector2 at);
    void Tint(std::size_t number, Color) const;
    void ChangeColors();

    const Vector2 target;
    std::array<Spotlight, 6> lights;
    engine::SimpleTimer strobeTimer;
    float hue = 0;
    bool goingOff = false;
};

// Runs over the field and pushes back and hurts all that it reaches.
class ThoskSoundWave : public Aftermath
{
public:
    ThoskSoundWave(HeroAttackInstance&, Vector2 start, Quad damage);
    static constexpr float Seconds = 1;
    Callback<void()> OnStep;

protected:
    void Update(float elapsed) override;

private:
    const Vector2 start;
    const Quad damage;
    float passed = 0; // seconds
    Set<Weak<Monster>> reached;
    SingleHits hits;
    Ref<engine::Drawable> node; // none in headless parties
};

}
