#pragma once

#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

class AdminCacheGraphicsDisplay : public base::Object
{
public:
    static void Show(OstvarsGameController& controller);
};

}
