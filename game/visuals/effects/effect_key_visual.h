#pragma once

#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

// The picture of an effect key on its hero. The hero makes one for each key and keeps it as long as the key.
class EffectKeyVisual : public base::Object
{
public:
    virtual void Start(Hero&) = 0; // nothing for a benched hero
    virtual void Stop() = 0;
};

}
