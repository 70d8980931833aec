/*
 * Tells the attacker what became of a hit; by default, a miss.
 */
#pragma once

#include "game/names.h"

namespace game
{

struct DamageResult {
    bool Hit = false;
    bool Killed = false;
    std::int32_t NumUniqueHits = 0;
    Quad FinalAmount;
    Quad InstrumentAmount; // what the measures count
};

}
