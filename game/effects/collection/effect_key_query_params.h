#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// Which keys count for a question. The controller has the usual ones ready: ControllerQueryParams() and
// ControllerQueryParamsIncludeDeadHeroes(). Others: EffectKeyQueryParams{.Controller = controller, .IncludeBuffs =
// false}.
struct EffectKeyQueryParams {
    OstvarsGameController* Controller = nullptr;
    bool IncludeFromDeadHeroes = false;
    bool IncludeBuffs = true;
    bool IncludeParent = true; // also the keys of parent collections
    bool IncludeBenchedHeroes = false;
    bool WithStatus = true; // keys of heroes whom the adventure blocks don't count
    Callback<bool(EffectKey&)> FilterFunc; // false refuses the key
    Weak<Hero> AlwaysAllowFrom; // this hero's keys count whatever state it is in
    bool UserActionDependentOnly = false;
};

}
