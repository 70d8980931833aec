#pragma once

#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

class FormationTimedActionHandler : public base::Object
{
public:
    // Runs every period until its Active is false; low priority first.
    void AddAction(float period, Ref<EffectKeyTimedAction>);
    void Clear();
};

}
