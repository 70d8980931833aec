#pragma once

#include "engine/core/count_waiter.h"
#include "engine/core/spline_path.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Skelv runs off, a cannon rolls to his place and shoots him among the monsters, and he jumps back.
class FormationCharacterAnimationSkelvUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    bool PlaysInPause() const override { return true; }
    void Deactivate(bool finished) override;
    void DoDamage(TargetList&) override;

private:
    float SecondsOf(std::int32_t frames) const;
    Vector2 OffScreen() const;
    void CannonComes();
    void Shoot();
    void ShootOut();
    void Land();
    void ShowClip(std::int32_t graphic, Vector2, float z, float scale, float rotation = 0, float alpha = 1);

    Ref<engine::Drawable> cannon; // none in headless parties
    std::vector<Ref<engine::Drawable>> clips;
    engine::SimpleTween way; // his, on the ground and through the air
    engine::SimpleTween rolling; // the cannon's
    engine::SplinePath trajectory;
    Vector2 landing;
    engine::CountWaiter flightAndCannon{engine::CountWaiterMode::WaitForGo};
};

}
