#pragma once

#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

class CharacterLightningStrike : public base::Object
{
public:
    explicit CharacterLightningStrike(OstvarsGameController&);
    void Go(Callback<void()> done);
    bool Active() const;
};

}
