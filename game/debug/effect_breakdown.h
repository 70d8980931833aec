#pragma once

#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

class EffectBreakdown : public base::Object
{
public:
    static void Show(OstvarsGameController& controller); // as a page in the browser
};

}
