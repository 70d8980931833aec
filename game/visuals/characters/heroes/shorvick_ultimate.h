#pragma once

#include "engine/core/count_waiter.h"
#include "engine/core/simple_timer.h"
#include "game/names.h"
#include "game/visuals/characters/formation_character_animation_attack.h"
#include "game/visuals/forward.h"

namespace game
{

// Sleet pours down on the first target. Where it lands it hurts all monsters again and again, and the ground freezes.
class FormationCharacterAnimationShorvickUltimate : public FormationCharacterAnimationAttack
{
public:
    explicit FormationCharacterAnimationShorvickUltimate(FormationCharacter&);
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    void BeginSleet(Vector2 center);
    void ShowSleet(Vector2 center);
    void FreezeGround(Vector2 center);
    void Strike(Vector2 center);
    void LetItSnow();

    engine::CountWaiter running; // the figure and the strikes
    engine::SimpleTimer striking;
    std::int32_t strikesLeft = 0;
    Ref<ParticleSystem> sleet; // of this run; none in headless parties
};

}
