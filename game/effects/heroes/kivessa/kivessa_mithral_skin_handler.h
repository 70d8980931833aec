#pragma once

#include "game/effects/heroes/kivessa/kivessa_stance_ability.h"

namespace game
{

// Less damage reaches her as a last resort.
class KivessaMithralSkinHandler : public KivessaStanceAbility
{
protected:
    Symbol SwitchedKey() const override { return "damage_reduction"_sym; }
    bool ActsIn(KivessaStance stance) const override { return stance == KivessaStance::LastResort; }
};

}
