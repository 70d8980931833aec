#pragma once

#include "game/visuals/characters/heroes/partner_ultimate.h"
#include "game/visuals/movement/leap_movement_dynamic_target.h"

namespace game
{

// Weffel drops in from above and strikes all around the target.
class FormationCharacterAnimationMirrickUltimate : public FormationCharacterAnimationPartnerUltimate
{
public:
    explicit FormationCharacterAnimationMirrickUltimate(FormationCharacter&);
    void Start(const AttackRun&) override;

protected:
    void PartnerStrikes() override;
    void Deactivate(bool finished) override;

private:
    void DropIn();

    LeapMovementDynamicTarget leapIn;
};

}
