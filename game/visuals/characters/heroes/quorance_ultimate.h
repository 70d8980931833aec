#pragma once

#include "engine/core/count_waiter.h"
#include "engine/display/drawable_animator.h"
#include "game/names.h"
#include "game/visuals/characters/formation_character_animation_attack.h"
#include "game/visuals/forward.h"

namespace game
{

// A ship flies out over the battlefield and comes back. Its shots explode where they land, push all monsters back, and
// throw the first ordinary ones off the field.
class FormationCharacterAnimationQuoranceUltimate : public FormationCharacterAnimationAttack
{
public:
    explicit FormationCharacterAnimationQuoranceUltimate(FormationCharacter&);
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    class Volley;

    void LaunchShip();
    void AddTrail(engine::Drawable& ship);
    void ShipChanges(); // the ship appears or vanishes
    void Shoot();

    engine::CountWaiter running; // the figure, the ship and each shot
    Ref<engine::DrawableAnimator> ship; // this run's, or none
    Ref<ParticleSystem> trail; // none in headless parties
    Ref<Volley> volley;
};

}
