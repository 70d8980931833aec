#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/forward.h"
#include "game/names.h"
#include "game/visuals/characters/aftermath.h"
#include "game/visuals/characters/formation_character_animation_attack.h"
#include "game/visuals/forward.h"

namespace game
{

class DevrinnaThorns;

// Lets thorns grow, and stands in another pose as long as they are there.
class FormationCharacterAnimationDevrinnaUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    void ThornsRise();
    void StandOrWalk();
    void SetPoses(std::optional<std::int32_t> idle, std::optional<std::int32_t> walk);

    Hero* hero = nullptr; // the hero whose pose is changed; needed after a forced end too
    base::Subscriptions whileTheyStand;
    Ref<DevrinnaThorns> thorns; // of this run
    engine::SimpleTimer untilEnd; // runs once they have risen
};

// A field that hurts all monsters in it at regular intervals, an ellipse as high as the play area. Its spikes are seen
// only after Rise.
class DevrinnaThorns : public Aftermath
{
public:
    explicit DevrinnaThorns(HeroAttackInstance&, Quad damage);
    float Seconds() const { return seconds; }
    void Rise();
    void Sink() { areUp = false; }

protected:
    void Update(float elapsed) override;
    void Ended() override;

private:
    struct Spike;

    bool Contains(Vector2) const;
    void Hurt(); // once
    void AddSpikes(float density);
    void AddSmoke();

    const Ref<AttackSource> source;
    const Quad damage; // of all times together
    float seconds;
    float interval;
    std::int32_t timesLeft;
    float untilHurt = 0;
    Rect ground; // around the ellipse
    Set<Weak<Monster>> inside; // monsters inside at the last damage
    bool areUp = false;
    std::vector<Ref<Spike>> spikes; // none in headless parties, like the smoke
    Ref<ParticleSystem> smoke;
};

}
