#pragma once

#include "game/defs/i_ostvars_object.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// What keys can lie on: hero, slot, monster, area, campaign, permanent effect. source->AsEffectOwner() is none for a
// source that is no owner.
class IEffectOwner : public virtual IOstvarsObject
{
public:
    virtual EffectKeyCollection& EffectKeys() = 0; // a field of the owner

    IEffectOwner* AsEffectOwner() override { return this; }
};

}
