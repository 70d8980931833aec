#pragma once

#include "game/effects/heroes/kivessa/kivessa_stance_ability.h"

namespace game
{

// In the stance Wall she reflects stuns.
class KivessaRelentlessAvengerHandler : public KivessaStanceAbility
{
protected:
    Symbol SwitchedKey() const override { return "hero_stun_reflection"_sym; }
    bool ActsIn(KivessaStance stance) const override { return stance == KivessaStance::Wall; }
};

}
