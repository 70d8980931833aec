/*
 * Declares a dash-through ultimate whose private steps run in the order DashOff, GoHome, LookBack,
 * with the choice of pose drawn anew in each Start.
 */
#pragma once

#include "game/visuals/characters/heroes/dash_through.h"

namespace game
{

class FormationCharacterAnimationDoritheUltimate : public FormationCharacterAnimationDashThrough
{
public:
    using FormationCharacterAnimationDashThrough::FormationCharacterAnimationDashThrough;
    void Start(const AttackRun&) override;

protected:
    bool IdlesWhenStopped() const override { return true; }
    void DoDamage(TargetList&) override;
    std::int32_t GetSpecialUltimateSequence() const override;

private:
    void DashOff();
    void GoHome();
    void LookBack();

    bool poses = false; // another pose, if her figure has it
};

}
