#pragma once

#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

class ElectrifyFloor : public base::Object
{
public:
    explicit ElectrifyFloor(OstvarsGameController&);
    void Go(Callback<void()> done);
    bool Active() const;
};

}
