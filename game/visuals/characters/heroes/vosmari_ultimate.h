#pragma once

#include "engine/core/count_waiter.h"
#include "engine/core/simple_tween.h"
#include "game/names.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Vosmari darkens the field, and tentacles come out of the ground.
class FormationCharacterAnimationVosmariUltimate : public FormationCharacterAnimationAttack
{
public:
    explicit FormationCharacterAnimationVosmariUltimate(FormationCharacter&);
    void Start(const AttackRun&) override;

protected:
    bool IdlesWhenStopped() const override { return true; }
    void Deactivate(bool finished) override;
    void DoDamage(TargetList&) override;

private:
    void Darken();
    void SpawnTentacles() const;

    engine::CountWaiter running; // the figure and the tentacles
    const Ref<engine::Drawable> darkness;
    engine::SimpleTween fading;
};

}
