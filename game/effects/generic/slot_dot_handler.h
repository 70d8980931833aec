#pragma once

#include "game/battle/formation/forward.h"
#include "game/effects/keys/effect_key_timed_action.h"
#include "game/names.h"

namespace game
{

// Takes a part of their greatest health from heroes.
class SlotDOTHandler : public EffectKeyTimedAction
{
public:
    // Without a slot it hurts all heroes of the formation.
    SlotDOTHandler(
        bool canKill, double part, FormationSlot* slot = nullptr, Callback<double(double)> partModifier = {});
    bool Execute(OstvarsGameController&, bool isUserActionEffect) override;
    void AmountChanged(Quad) override { }

private:
    void Hurt(FormationSlot&) const;

    const bool canKill;
    const double part;
    FormationSlot* const slot;
    const Callback<double(double)> partModifier;
};

}
