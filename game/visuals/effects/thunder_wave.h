#pragma once

#include "game/battle/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

class ThunderWave : public base::Object
{
public:
    explicit ThunderWave(OstvarsGameController&);
    void ReadDetails(const Json&);
    void Go(FormationCharacter&, Callback<void()> done);
};

}
