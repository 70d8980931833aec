#pragma once

#include "engine/core/count_waiter.h"
#include "engine/display/forward.h"
#include "game/visuals/characters/aftermath.h"
#include "game/visuals/characters/formation_character_animation_attack.h"
#include "game/visuals/characters/heroes/single_hits.h"

namespace game
{

// Throws a fireball, and ends when it has burst and its sparks have landed.
class FormationCharacterAnimationOphriUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    void Throw();

    engine::CountWaiter running{engine::CountWaiterMode::WaitForGo};
};

// A fireball that strikes the targets where it bursts, and each spark those who have become targets since. Nobody is
// struck twice.
class OphriFireball : public Aftermath
{
public:
    OphriFireball(HeroAttackInstance&, Vector2 start, Quad damage, Callback<void()> done);

protected:
    void Update(float elapsed) override;
    void Ended() override;

private:
    void AddNodes();
    void Burst();
    void SparkLands(Vector2);
    void Strike();

    const Vector2 start;
    const Vector2 goal;
    const Quad damage;
    const Callback<void()> done;
    float passed = 0;
    bool hasBurst = false;
    std::int32_t flyingSparks = 0;
    Set<Weak<Monster>> struck;
    SingleHits hits;
    Ref<engine::Drawable> ball; // none in headless parties
    std::vector<Ref<ParticleSystem>> trails;
};

}
