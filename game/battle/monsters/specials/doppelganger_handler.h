#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

// A monster that looks and fights like a hero. It can't be hurt: its maker removes it with Dismiss.
struct DoppelgangerLook {
    Vector2 Place;
    double DamageMod = 1;
    float HealthBarOffsetX = 0; // off the screen
    float OverlayOffsetX = 0;
    bool OfDeadHero = false;
};
Monster* CreateDoppelganger(Monster& by, const Hero&, const DoppelgangerLook&); // none if the area is full

}
