#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// A value: EffectKeyQueryParams{.Controller = controller,.IncludeBuffs = false}. Usual ones:
// controller->ControllerQueryParams(), ControllerQueryParamsIncludeDeadHeroes().
struct EffectKeyQueryParams {
    OstvarsGameController* Controller = nullptr;
    bool IncludeFromDeadHeroes = false;
    bool IncludeBuffs = true;
    bool IncludeParent = true;
    bool IncludeBenchedHeroes = false;
    bool WithStatus = true;
    Callback<bool(EffectKey&)> FilterFunc;
    Weak<Hero> AlwaysAllowFrom;
    bool UserActionDependentOnly = false;
};

}
