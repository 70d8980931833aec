#pragma once

#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

class BackgroundSeamTester : public base::Object
{
public:
    static void Show(OstvarsGameController& controller);
};

}
