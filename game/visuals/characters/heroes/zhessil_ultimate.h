#pragma once

#include "engine/core/count_waiter.h"
#include "engine/core/simple_tween.h"
#include "engine/display/forward.h"
#include "game/names.h"
#include "game/visuals/characters/formation_character_animation_attack.h"
#include "game/visuals/forward.h"

namespace game
{

// Zhessil leaps to the middle of the field, hurts and stuns all around it, and dashes back.
class FormationCharacterAnimationZhessilUltimate : public FormationCharacterAnimationAttack
{
public:
    explicit FormationCharacterAnimationZhessilUltimate(FormationCharacter&);
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;
    void JumpUpdate(Vector2 start, Vector2 end, float height, float percent) override;

private:
    void Leap();
    void Land();
    void Strike();
    void GoHome();
    void Flicker(float strength) const;
    void ShowTrail();
    void ShowShockwave();

    engine::CountWaiter running; // the figure and the shockwave
    Vector2 middle; // of the strike
    bool leaps = false;
    // None in headless parties
    Ref<LightningEffect> light;
    Ref<ParticleSystem> trail;
    Ref<Shockwave> wave;
    engine::SimpleTween flickering; // of the light, while the shockwave spreads
};

}
