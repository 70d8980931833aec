#pragma once

#include "game/defs/i_ostvars_object.h"
#include "game/names.h"

namespace game
{

// A source that adds a fixed bonus to its effects.
class IEffectHasStaticBonus : public virtual IOstvarsObject
{
public:
    virtual double GetAdditiveBonus() const = 0;
    virtual double GetMultBonus() const = 0;

    IEffectHasStaticBonus* AsEffectHasStaticBonus() override { return this; }
};

}
