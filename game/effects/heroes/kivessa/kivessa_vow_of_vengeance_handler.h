#pragma once

#include "game/effects/heroes/kivessa/kivessa_stance_ability.h"

namespace game
{

// While she defends herself, attacks on her make her stronger.
class KivessaVowOfVengeanceHandler : public KivessaStanceAbility
{
protected:
    void AddEffect() override;
    Symbol SwitchedKey() const override;
    bool ActsIn(KivessaStance stance) const override { return Switched() && stance != KivessaStance::Aggressive; }

private:
    bool IsSecondVersion() const;
    void AreaChanged();
};

}
