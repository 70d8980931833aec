#pragma once

#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// A hero whom a monster carries about. His slot looks empty and counts as attacked, and he can do nothing until
// Release.
class HeldHero : public base::Object
{
public:
    static bool CanHold(const Hero&); // false if another monster has him already
    void Hold(OstvarsGameController&, Monster& by, Hero&);
    void Release();

private:
    FormationSlot* slot = nullptr; // none: nobody is held
    Ref<Effect> stunEffect;
};

Ref<EffectDef> DisablesHero(); // the effect on a held hero

}
