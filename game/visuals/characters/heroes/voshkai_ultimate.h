#pragma once

#include "engine/core/count_waiter.h"
#include "engine/display/node/display_tree.h"
#include "game/names.h"
#include "game/visuals/characters/aftermath.h"
#include "game/visuals/characters/formation_character_animation_attack.h"
#include "game/visuals/characters/heroes/single_hits.h"
#include "game/visuals/forward.h"

namespace game
{

// Sends stars over the field, which fall on monsters. The more she has collected, the more there are.
class FormationCharacterAnimationVoshkaiUltimate : public FormationCharacterAnimationAttack
{
public:
    explicit FormationCharacterAnimationVoshkaiUltimate(FormationCharacter&);
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    void CountStars();
    void Shoot();
    void Transform();

    std::int32_t count = 1; // of stars
    engine::CountWaiter running; // the figure and the stars
};

// Each star flies to its place, waits there, and falls on a monster that none has hit yet.
class VoshkaiStars : public Aftermath
{
public:
    VoshkaiStars(HeroAttackInstance&, Vector2 start, std::int32_t count, Quad damage, Callback<void()> landed);

protected:
    void Update(float elapsed) override;
    void Ended() override;

private:
    struct Star : base::Object {
        float part; // of the row, 0 to 1
        Vector2 place; // in it
        std::optional<Vector2> goal;
        Ref<engine::Drawable> node; // none in headless parties, as the rest
        Ref<engine::Drawable> glow;
        float glowPhase; // seconds
        Ref<ParticleSystem> trail;
        Ref<BlurLine> streak; // while it falls
    };

    void AddNode(Star&);
    void Draw(Star&, float time);
    Vector2 ChooseGoal();
    void Land(const Star&);

    const Vector2 start;
    const std::int32_t count;
    const Quad damage; // of each
    const Callback<void()> landed;
    float passed = 0;
    std::vector<Ref<Star>> flyingStars;
    Set<Weak<Monster>> hit; // those that later stars spare while there are others
    SingleHits hits;
};

}
