#pragma once

#include "game/battle/forward.h"
#include "game/hud/bottombar/hero_box.h"
#include "game/names.h"

namespace game
{

class DisplayHeroBox : public HeroBox
{
public:
    explicit DisplayHeroBox(OstvarsGameController* controller); // on consoles
};

}
