#pragma once

#include "game/battle/heroes/forward.h"
#include "game/effects/generic/formation_ability_buff_handler.h"
#include "game/names.h"

namespace game
{

// Strengthens what an upgrade's formation ability does to one hero. Each key has one of its own.
class PerHeroFABuffHandler : public FormationAbilityBuffHandler
{
public:
    void Init(EffectKey&) override;

protected:
    void AddEffect() override;
    Quad Strengthen(Hero& on, Quad amount) const override;

private:
    Quad factor = 1;
    Hero* target = nullptr;
};

}
