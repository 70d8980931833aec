#pragma once

#include "game/defs/i_ostvars_object.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// An owner of effect keys: heroes, slots, monsters, the area, campaign data, upgrades, permanent effects.
class IEffectOwner : public virtual IOstvarsObject
{
public:
    // A field of the owner. Definitions answer with the one that the hero's party keeps for them.
    virtual EffectKeyCollection& EffectKeys() = 0;

    IEffectOwner* AsEffectOwner() override { return this; }
};

}
