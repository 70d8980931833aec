#pragma once

#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

class FormationHealGlow : public base::Object
{
public:
    explicit FormationHealGlow(OstvarsGameController&);
    void Go(Callback<void()> done);
    bool Active() const;
};

}
