#pragma once

#include "game/defs/i_ostvars_object.h"
#include "game/names.h"

namespace game
{

class IEffectHasStaticBonus : public virtual IOstvarsObject
{
public:
    virtual double GetAdditiveBonus() const = 0;
    virtual double GetMultBonus() const = 0;
};

}
