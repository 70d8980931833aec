#pragma once

#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// The parameters of an attack's animation.
struct AttackRun {
    const AnimationSequencesDef* Sequences = nullptr;
    HeroAttackInstance* Attack = nullptr;
    MonsterTargetSource* Targets = nullptr; // none on the way home
    Quad Damage;
    Callback<void(bool finished)> Done; // called once, however it ends
};

}
