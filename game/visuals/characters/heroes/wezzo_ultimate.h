#pragma once

#include "engine/display/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"
#include "game/visuals/characters/aftermath.h"
#include "game/visuals/characters/formation_character_animation_attack.h"
#include "game/visuals/forward.h"

namespace game
{

// Wezzo calls skeletons to build a wall, and is horrified by them.
class FormationCharacterAnimationWezzoUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    void Cower();

    Vector2 place{1000, 400}; // of the last wall
    Weak<Aftermath> wall;
};

// Hurts the monsters at its place and throws them back. As long as it stands no monster passes, the party waits, and an
// effect helps it.
class SkeletonWall : public Aftermath
{
public:
    SkeletonWall(HeroAttackInstance&, Vector2 place, Quad damage);
    void Go();

protected:
    void Update(float elapsed) override;
    void Ended() override;

private:
    // The pictures of a skeleton; all of it follows the time.
    struct Skeleton {
        Ref<engine::Drawable> Figure;
        Vector2 Hole;
    };

    void Strike();
    void Stand();
    void MonsterKilled();
    const Json& Looks(Symbol name) const; // the data that have it: the skin's, else the attack's
    std::int32_t Graphic(Symbol name) const; // −1: none
    Ref<engine::Drawable> Add(std::int32_t graphic);
    void AddDust(Vector2, float size);
    void Dust(bool rises);
    void AddSkeletons();
    void DrawSkeletons();
    void AddPieces();

    const Vector2 place;
    const Quad damage;
    const float seconds; // how long it stands
    const Ref<BackgroundEffectRegion> barrier;
    float passed = 0;
    std::vector<Ref<ParticleSystem>> dust; // this and the rest are none in headless parties
    std::vector<Skeleton> skeletons; // the last is a skull
    std::vector<Ref<engine::Drawable>> pieces;
};

}
