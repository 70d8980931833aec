#pragma once

#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

class EffectKeyVisual : public base::Object
{
public:
    virtual void Start(Hero&);
    virtual void Stop();
};

}
