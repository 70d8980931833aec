/*
 * Carries the outcome of one crit roll along with its hit.
 */
#pragma once

#include "game/names.h"

namespace game
{

struct CritInstance {
    Quad CritHitCount; // above 0: a crit
    Quad CritDamageMultiplier; // 1.5: +150 %
    bool HasBeenAppliedToDamage = false;
};

}
