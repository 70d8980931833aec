#pragma once

#include "base/subscriptions.h"
#include "game/defs/forward.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Beams wander from her to all targets and hold them. At the end they are struck, stunned and weakened.
class FormationCharacterAnimationRosmerinaUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    void TargetAllAround();
    void MakeBeams(std::vector<Vector2> ends);
    void Hold();
    void Strike();
    void Shoot(); // each frame of hers
    std::vector<Monster*> Struck() const;

    std::int32_t firstFrame = 0, lastFrame = 0; // of the beams' growth and hold
    std::int32_t shownFrame = -1;
    std::vector<Ref<SplineLine>> beams; // none in headless parties
    base::Subscriptions whileShooting;
};

}
