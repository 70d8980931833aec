#pragma once

#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class HeroDoTManager : public base::Object
{
public:
    explicit HeroDoTManager(Hero&);
    void AddDot(DamageOverTimeData&, IEffectSource*, double damage);
    void UpdateDOTS(float elapsed);
    void Clear();
};

}
