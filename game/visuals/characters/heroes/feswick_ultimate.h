#pragma once

#include "engine/core/count_waiter.h"
#include "engine/display/node/display_tree.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"
#include "game/visuals/characters/aftermath.h"
#include "game/visuals/characters/formation_character_animation_attack.h"
#include "game/visuals/characters/heroes/single_hits.h"

namespace game
{

// Jumps towards the first target, kicks a barrel at it and jumps home.
class FormationCharacterAnimationFeswickUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void JumpUpdate(Vector2 start, Vector2 end, float height, float percent) override;
    bool IdlesWhenStopped() const override { return true; }
    void Deactivate(bool finished) override;

private:
    void Ride();
    void Land(std::int32_t sequence);
    void JumpHome();

    Ref<MonsterTarget> target; // while he rides towards it
    engine::CountWaiter figureAndBarrel{engine::CountWaiterMode::WaitForGo};
};

// Hurts the monsters on the way, first as he rides it, then as it rolls on. At the target it bursts, which hurts and
// slows all around.
class FeswickBarrel : public Aftermath
{
public:
    FeswickBarrel(HeroAttackInstance&, Vector2 start, MonsterTarget&, Quad damage);
    static constexpr float Speed = 900;
    // The end of the ride, short of the target.
    static Vector2 RideEnd(Vector2 start, const MonsterTarget&);
    Callback<void()> OnStep; // while it moves
    Callback<void()> OnGone;

protected:
    void Update(float elapsed) override;
    void Ended() override;

private:
    void Roll(float part);
    void StrikeUpTo(float distance);
    void ShowExplosions() const;
    void Explode();

    const Vector2 start;
    const Ref<MonsterTarget> target;
    const Quad damage;
    const float radius;
    const float rideTime; // seconds
    float passed = 0; // seconds
    std::optional<Vector2> rollStart; // none before it rolls
    Vector2 place;
    struct OnWay {
        float distance; // from the start
        Ref<MonsterTarget> monster;
    };
    std::vector<OnWay> onWay; // the farthest first
    SingleHits hits;
    Ref<engine::Drawable> node; // none before it rolls, or in headless parties
    bool hasBurst = false;
};

}
